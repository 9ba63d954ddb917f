/*
 * Checks which bio or settings changes `withoutOutdated` still sends after a failed attempt. The
 * attempts recorded by `withAttempt` tell this device's values from those of another device.
 */
import { expect, test } from 'vitest';
import { withAttempt, withoutOutdated, withoutValues } from './profile-attempts.ts';

/** A failed attempt to change the bio from "Prima" to "Uno", whose response was lost. */
const earlier = withAttempt({}, { bio: 'Uno' }, { bio: 'Prima' });

test.each([
	['sends a repeated bio', 'Uno', 'Prima', true],
	['sends a repeated bio that was already saved', 'Uno', 'Uno', true],
	['drops a repeated bio after a change on another device', 'Uno', 'Altrove', false],
	['sends a new bio', 'Due', 'Altrove', true]
])('%s', (_, bio, current, isSent) => {
	// `earlier` holds "Prima" and "Uno". "Altrove" is in neither, so a repeated "Uno" is dropped,
	// while the unknown "Due" is sent.
	expect(withoutOutdated({ bio }, earlier, { bio: current })).toEqual(isSent ? { bio } : {});
	// The result must be the same after this attempt has failed as well.
	const later = withAttempt(earlier, { bio }, { bio: current });
	expect(withoutOutdated({ bio }, later, { bio: current })).toEqual(isSent ? { bio } : {});
});

test('a newer bio follows one that had arrived without a response', () => {
	// "Uno" stays among the known values, so finding it in the profile doesn't count as another
	// device's change.
	const later = withAttempt(earlier, { bio: 'Due' }, { bio: 'Prima' });
	expect(withoutOutdated({ bio: 'Due' }, later, { bio: 'Uno' })).toEqual({ bio: 'Due' });
});

test('a bio that is entered again replaces the change of another device', () => {
	// Leaves only "Prima", so "Uno" counts as new again.
	const entered = withoutValues(earlier, { bio: 'Uno' });
	expect(withoutOutdated({ bio: 'Uno' }, entered, { bio: 'Altrove' })).toEqual({ bio: 'Uno' });
});

test('settings that were changed on another device keep no switch from being set', () => {
	const newsletter = { settings: { newsletter: false } };
	// Both settings objects give the same text, so the current one is always known.
	const later = withAttempt({}, newsletter, { settings: {} });
	const current = { settings: { privateProfile: true } };
	expect(withoutOutdated(newsletter, later, current)).toEqual(newsletter);
});
