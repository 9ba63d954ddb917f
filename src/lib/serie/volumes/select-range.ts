import type { Attachment } from 'svelte/attachments';

const HOLD_MS = 400;
const SLIP_PX = 10;

/**
 * Tells which entry of a list was held, or clicked with Shift, to select everything up to it. Entries
 * carry their number in `data-number`. The tap that the hold ends with does not reach the entry.
 */
export function selectRange(onRange: (number: number) => void): Attachment<HTMLElement> {
	return (list) => {
		let timer: ReturnType<typeof setTimeout> | undefined;
		let start = { x: 0, y: 0 };
		let held = false;

		const report = (target: EventTarget | null) => {
			const entry = (target as Element).closest<HTMLElement>('[data-number]');
			if (entry) onRange(Number(entry.dataset.number));
			return entry !== null;
		};
		const letGo = () => clearTimeout(timer);
		const listeners = {
			pointerdown({ target, clientX, clientY, button }: PointerEvent) {
				held = false;
				start = { x: clientX, y: clientY };
				letGo();
				if (button === 0) timer = setTimeout(() => (held = report(target)), HOLD_MS);
			},
			pointermove({ clientX, clientY }: PointerEvent) {
				if (Math.hypot(clientX - start.x, clientY - start.y) > SLIP_PX) letGo();
			},
			pointerup: letGo,
			pointercancel: letGo,
			contextmenu(event: MouseEvent) {
				event.preventDefault();
			},
			click(event: MouseEvent) {
				if (!held && !(event.shiftKey && report(event.target))) return;
				held = false;
				event.preventDefault();
				event.stopPropagation();
			}
		};
		for (const [name, listener] of Object.entries(listeners)) {
			list.addEventListener(name, listener as EventListener, true);
		}
		return () => {
			letGo();
			for (const [name, listener] of Object.entries(listeners)) {
				list.removeEventListener(name, listener as EventListener, true);
			}
		};
	};
}
