/** How long a message glows. */
const GLOW_MS = 2500;

/** Shows somebody who was led to a message which one it is. */
export function pointOut(message: HTMLElement): void {
	message.scrollIntoView({ block: 'center' });
	const glow = {
		scale: '0.95',
		background: 'var(--color-veil-strong)',
		boxShadow: '0 0 0 8px var(--color-veil-strong)'
	};
	message.animate([{}, { ...glow, offset: 0.2 }, { ...glow, offset: 0.8 }, {}], GLOW_MS);
}
