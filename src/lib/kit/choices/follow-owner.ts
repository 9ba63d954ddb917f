import { tick } from 'svelte';
import type { Attachment } from 'svelte/attachments';
import { on } from 'svelte/events';

/** Resets the checkbox if its owner rejects a change. Svelte wouldn't: the bound value stays the same. */
export const followOwner =
	(isOn: () => boolean): Attachment<HTMLInputElement> =>
	(box) =>
		on(box, 'change', async () => {
			await tick();
			box.checked = isOn();
		});
