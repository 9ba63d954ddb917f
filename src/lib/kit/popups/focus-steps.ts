/**
 * A popup's steps take the place of each other, and with them what had the focus. It goes on to the
 * new step's heading, so that whoever listens is told of it, and back to what had opened the step.
 * What goes alone leaves it to the part around it that can take it.
 */
export function followSteps(dialog: HTMLElement): () => void {
	const heading = () => document.getElementById(dialog.getAttribute('aria-labelledby') ?? '');
	const stepOf = () => heading()?.textContent.trim() ?? '';
	const nameOf = (control: Element) => control.ariaLabel ?? control.textContent.trim();
	const find = (name: string) =>
		[...dialog.querySelectorAll<HTMLElement>('button, a')].find((one) => nameOf(one) === name);

	let last: Element = dialog;
	let part: HTMLElement | null | undefined;
	/** By its name and its step's heading: a control is made anew with its step. */
	let control = { step: stepOf(), name: '' };
	/** Those that have led on. */
	let openers: (typeof control)[] = [];

	function note({ target }: FocusEvent) {
		last = target as Element;
		part = last.parentElement?.closest<HTMLElement>('[tabindex="-1"]');
		control = { step: stepOf(), name: nameOf(last) };
	}

	/** What had led away from the step that is shown again. */
	function takeOpener(): HTMLElement | undefined {
		const step = stepOf();
		const opener = openers.findLast((one) => one.step === step && find(one.name));
		if (opener) openers = openers.slice(0, openers.indexOf(opener));
		// While another one has its name, nobody could tell that it has come back.
		else if (control.step !== step || !find(control.name)) openers.push(control);
		return opener && find(opener.name);
	}

	const observer = new MutationObserver(() => {
		// What is only disabled for a while keeps its place.
		if (last.isConnected || document.activeElement !== document.body) return;
		if (part !== dialog && part?.isConnected) return part.focus({ preventScroll: true });
		const opener = takeOpener();
		const target = opener ?? heading() ?? dialog;
		if (!opener) target.tabIndex = -1;
		target.focus({ preventScroll: true });
	});
	dialog.addEventListener('focusin', note);
	observer.observe(dialog, { childList: true, subtree: true });
	return () => observer.disconnect();
}
