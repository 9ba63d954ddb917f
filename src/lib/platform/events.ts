/**
 * Phone events that no browser has (a push tap, an app link, the hardware back button) arrive there
 * as events of the window, so that people and tests can fire them:
 * `dispatchEvent(new CustomEvent('phone:back'))`.
 */
export function onWebEvent<T>(name: string, callback: (detail: T) => void): () => void {
	const listener = (event: Event) => callback((event as CustomEvent<T>).detail);
	addEventListener(`phone:${name}`, listener);
	return () => removeEventListener(`phone:${name}`, listener);
}
