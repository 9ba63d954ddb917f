import { painted } from '#lib/core/painted.ts';

/** How long a message glows. */
const GLOW_MS = 2500;

/** Leads to a message, however far down it stands. */
export async function bringIntoView(message: HTMLElement): Promise<void> {
	message.scrollIntoView({ block: 'nearest' });
	// What stands around it is laid out only now, and may have pushed it away.
	await painted();
	message.scrollIntoView({ block: 'center', behavior: 'smooth' });
}

/** Shows somebody who was led to a message which one it is. */
export function pointOut(message: HTMLElement): void {
	void bringIntoView(message);
	const glow = {
		scale: '0.95',
		background: 'var(--color-veil-strong)',
		boxShadow: '0 0 0 8px var(--color-veil-strong)'
	};
	message.animate([{}, { ...glow, offset: 0.2 }, { ...glow, offset: 0.8 }, {}], GLOW_MS);
}
