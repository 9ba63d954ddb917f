/**
 * A popup's steps take the place of each other, and with them what had the focus. It goes on to the
 * new step's heading, so that whoever listens is told of it, and back to what had opened the step.
 */
export function followSteps(dialog: HTMLElement): () => void {
	const heading = () => document.getElementById(dialog.getAttribute('aria-labelledby') ?? '');
	const stepOf = () => heading()?.textContent.trim() ?? '';
	const nameOf = (control: Element) => control.ariaLabel ?? control.textContent.trim();

	let last: Element = dialog;
	let step = stepOf();
	/** By the step's heading: a control is made anew with its step. */
	const lastNames = new Map<string, string>();

	function note({ target }: FocusEvent) {
		last = target as Element;
		step = stepOf();
		if (last !== heading()) lastNames.set(step, nameOf(last));
	}

	const observer = new MutationObserver(() => {
		// What is only disabled for a while keeps its place.
		if (last.isConnected || document.activeElement !== document.body) return;
		const name = stepOf() === step ? undefined : lastNames.get(stepOf());
		const opener = [...dialog.querySelectorAll<HTMLElement>('button, a')].find(
			(control) => name !== undefined && nameOf(control) === name
		);
		const target = opener ?? heading() ?? dialog;
		if (!opener) target.tabIndex = -1;
		target.focus({ preventScroll: true });
	});
	dialog.addEventListener('focusin', note);
	observer.observe(dialog, { childList: true, subtree: true });
	return () => observer.disconnect();
}
