/**
 * Phone events that no browser has (a push tap, an app link, the hardware back button) arrive there
 * as events of the window, so that people and tests can fire them:
 * `dispatchEvent(new CustomEvent('phone:back'))`. A phone keeps them until the app listens; here the
 * sender learns by the cancelled event that it has been heard.
 */
export function onWebEvent<T>(name: string, callback: (detail: T) => void): () => void {
	const listener = (event: Event) => {
		event.preventDefault();
		callback((event as CustomEvent<T>).detail);
	};
	addEventListener(`phone:${name}`, listener);
	return () => removeEventListener(`phone:${name}`, listener);
}
