import { isPageHidden } from '#lib/core/history/history.ts';

/** What has come under the finger takes no tap before somebody can have seen it. */
const SEEN_MS = 450;
/** So far apart two taps are still on one place. */
const SLIP_PX = 32;
const MOVING_MS = 200;
const LOOK_MS = 100;
/** Of what spends something. */
const LOOKS_BEFORE_SPENDING = 10;
/** Later, whoever taps the same place again has had a look. */
const LAST_LOOK_MS = 20_000;

const CONTROL =
	'a, button, input, label, select, textarea, summary, [role=button], [role=option], [role=tab], .popup-layer';

/** A tap on a label clicks its field too. */
function controlOf(element: Element | null): Element {
	const control = element?.closest<HTMLElement>(CONTROL) ?? document.body;
	return (control as HTMLInputElement).labels?.[0] ?? control;
}

/** On its way in: at its end a popup comes so slowly that it stands already. */
const isMoving = (element: Element) =>
	[...(element.closest('.popup-layer')?.children ?? [])].some((part) =>
		part.getAnimations().some(({ currentTime }) => Number(currentTime) < MOVING_MS)
	);

/**
 * Drops taps on what the user hasn't seen: those on a popup that still moves, and the second one of a
 * double tap, however late the first one's page, popup or step has come under the finger.
 */
export function dropUnseenTaps(): () => void {
	let place: { x: number; y: number } | undefined;
	let control: Element = document.body;
	let cameAt = -Infinity;
	let looking: ReturnType<typeof setInterval> | undefined;

	function look(now: Element) {
		if (now === control) return;
		control = now;
		cameAt = performance.now();
	}

	function watch({ clientX: x, clientY: y, target }: MouseEvent) {
		clearInterval(looking);
		place = { x, y };
		control = controlOf(target as Element);
		cameAt = -Infinity;
		const end = performance.now() + LAST_LOOK_MS;
		looking = setInterval(() => {
			look(controlOf(document.elementFromPoint(x, y)));
			if (performance.now() < end) return;
			clearInterval(looking);
			place = undefined;
		}, LOOK_MS);
	}

	function onClick(event: MouseEvent) {
		// A key's click has no count, and no place.
		if (!event.isTrusted || event.detail === 0) return;
		const target = event.target as Element;
		const isSamePlace =
			place && Math.hypot(event.clientX - place.x, event.clientY - place.y) < SLIP_PX;
		// Its neighbours came when it came, not when they are tapped.
		if (place && isSamePlace) look(controlOf(document.elementFromPoint(place.x, place.y)));
		const isNew = isSamePlace && performance.now() - cameAt < SEEN_MS;
		if (!isNew && !isMoving(target)) return watch(event);
		event.preventDefault();
		event.stopImmediatePropagation();
	}

	addEventListener('click', onClick, true);
	return () => {
		clearInterval(looking);
		removeEventListener('click', onClick, true);
	};
}

/**
 * For a button that spends or gives away something: it takes no tap before its step has stood still
 * for a second, with nothing above it. Painted frames count and not the time, which also passes while a
 * slow device shows nothing.
 */
export function onlyOnceSeen(element: Element): () => void {
	let looks = 0;
	let frame = 0;
	let pause: ReturnType<typeof setTimeout>;

	function look() {
		const top = [...document.querySelectorAll('.popup-layer')].at(-1) ?? null;
		const isOnTop = !isPageHidden() && top === element.closest('.popup-layer');
		const rests = isOnTop && !isMoving(element);
		looks = rests ? looks + 1 : 0;
		show();
		pause = setTimeout(() => (frame = requestAnimationFrame(look)), LOOK_MS);
	}
	const isSeen = () => looks > LOOKS_BEFORE_SPENDING;
	const show = () => (element.ariaDisabled = isSeen() ? null : 'true');

	function drop(event: Event) {
		if (isSeen()) return;
		// Whoever goes on tapping hasn't looked either.
		looks = 0;
		event.preventDefault();
		event.stopImmediatePropagation();
	}

	show();
	frame = requestAnimationFrame(look);
	element.addEventListener('click', drop, true);
	return () => {
		clearTimeout(pause);
		cancelAnimationFrame(frame);
		element.removeEventListener('click', drop, true);
	};
}
