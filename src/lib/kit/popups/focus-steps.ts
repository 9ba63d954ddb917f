/**
 * Manages the focus when a popup replaces one step by another: focuses the new step's heading, so that
 * screen readers announce it, or on the way back the control that had opened the next step. If only a
 * part of a step is removed, the focus moves to the closest focusable parent. Does nothing while another
 * popup is above.
 */
export function followSteps(dialog: HTMLElement, isTopmost: () => boolean) {
	const heading = () => document.getElementById(dialog.getAttribute('aria-labelledby') ?? '');
	const stepOf = () => heading()?.textContent.trim() ?? '';
	const nameOf = (control: Element) => control.ariaLabel ?? control.textContent.trim();
	const findControl = (name: string) =>
		[...dialog.querySelectorAll<HTMLElement>('button, a')].find((one) => nameOf(one) === name);

	let lastFocused: Element = dialog;
	let focusableParent: HTMLElement | null | undefined;
	/**
	 * Identifies the last focused control by name and heading, because going back recreates the element.
	 */
	let control = { step: stepOf(), name: '' };
	/** Controls that have opened the steps so far. */
	let openers: (typeof control)[] = [];

	function onFocusin({ target }: FocusEvent) {
		lastFocused = target as Element;
		focusableParent = lastFocused.parentElement?.closest<HTMLElement>('[tabindex="-1"]');
		control = { step: stepOf(), name: nameOf(lastFocused) };
	}

	/** Returns the control that had opened the next step, if the user has come back to its step. */
	function takeOpener(): HTMLElement | undefined {
		const step = stepOf();
		const opener = openers.findLast((one) => one.step === step && findControl(one.name));
		if (opener) openers = openers.slice(0, openers.indexOf(opener));
		// Store the control that opened this step, unless the step has the same heading and a control of the
		// same name: a return couldn't be recognised.
		else if (control.step !== step || !findControl(control.name)) openers.push(control);
		return opener && findControl(opener.name);
	}

	const observer = new MutationObserver(() => {
		// Only act if the focused element was removed, not if it's merely disabled for a while.
		if (lastFocused.isConnected || document.activeElement !== document.body || !isTopmost()) return;
		if (focusableParent !== dialog && focusableParent?.isConnected)
			return focusableParent.focus({ preventScroll: true });
		const opener = takeOpener();
		const target = opener ?? heading() ?? dialog;
		if (!opener) target.tabIndex = -1;
		target.focus({ preventScroll: true });
	});
	dialog.addEventListener('focusin', onFocusin);
	observer.observe(dialog, { childList: true, subtree: true });
	return { lastFocused: () => lastFocused, stop: () => observer.disconnect() };
}
