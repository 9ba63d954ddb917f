import type { Attachment } from 'svelte/attachments';

const HOLD_MS = 400;
const SLIP_PX = 10;

/**
 * Attachment that reports a long press or Shift+click on an entry, to select all entries up to it.
 * Entries need a `data-number` attribute. The click after a long press is suppressed.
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
		const cancelPress = () => clearTimeout(timer);
		const listeners = {
			pointerdown({ target, clientX, clientY, button }: PointerEvent) {
				held = false;
				start = { x: clientX, y: clientY };
				cancelPress();
				if (button === 0) timer = setTimeout(() => (held = report(target)), HOLD_MS);
			},
			pointermove({ clientX, clientY }: PointerEvent) {
				if (Math.hypot(clientX - start.x, clientY - start.y) > SLIP_PX) cancelPress();
			},
			pointerup: cancelPress,
			pointercancel: cancelPress,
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
			cancelPress();
			for (const [name, listener] of Object.entries(listeners)) {
				list.removeEventListener(name, listener as EventListener, true);
			}
		};
	};
}
