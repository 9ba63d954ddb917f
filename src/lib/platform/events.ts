/**
 * Browsers lack some phone events (push tap, app link, hardware back button). Developers and tests
 * simulate them with window events: `dispatchEvent(new CustomEvent('phone:back'))`. The listener cancels
 * the event, so the sender knows that the app was already listening.
 */
export function onWebEvent<T>(name: string, callback: (detail: T) => void): () => void {
	const listener = (event: Event) => {
		event.preventDefault();
		callback((event as CustomEvent<T>).detail);
	};
	addEventListener(`phone:${name}`, listener);
	return () => removeEventListener(`phone:${name}`, listener);
}
