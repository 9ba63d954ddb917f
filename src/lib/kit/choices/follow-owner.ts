import { tick } from 'svelte';
import type { Attachment } from 'svelte/attachments';
import { on } from 'svelte/events';

/** Lets a box show what its owner has made of a tap. Who refuses one changes nothing to be followed. */
export const followOwner =
	(isOn: () => boolean): Attachment<HTMLInputElement> =>
	(box) =>
		on(box, 'change', async () => {
			await tick();
			box.checked = isOn();
		});
