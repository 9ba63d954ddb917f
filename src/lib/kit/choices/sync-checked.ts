import { tick } from 'svelte';
import type { Attachment } from 'svelte/attachments';
import { on } from 'svelte/events';

/**
 * Resets the checkbox if the parent component rejects a change. Svelte doesn't, because the bound value
 * stays the same.
 */
export const syncChecked =
	(isOn: () => boolean): Attachment<HTMLInputElement> =>
	(box) =>
		on(box, 'change', async () => {
			await tick();
			box.checked = isOn();
		});
