import { deserialize, serialize } from 'node:v8';
import { now } from '../clock.ts';
import { seedShop } from '../shop/seed.ts';
import { seedSocial } from '../social/seed.ts';
import { seedActivities } from '../social/seed-activities.ts';
import { seedNotifications } from '../social/seed-notifications.ts';
import { emptyState, type State } from '../state.ts';
import { seedTickets } from '../support/seed-tickets.ts';
import { seedCatalogue } from './catalogue.ts';
import { seedLibrary } from './library.ts';
import { seedPlaylists } from './playlists.ts';
import { seedUsers } from './users.ts';

/** The order matters: each function uses the records of earlier ones. */
const seeds = [
	seedCatalogue,
	seedUsers,
	seedLibrary,
	seedPlaylists,
	seedSocial,
	seedShop,
	seedTickets,
	seedActivities,
	seedNotifications
];

/**
 * Cache of the demo state, five times faster than creating it. It expires after a minute, since the
 * state's dates depend on the current time.
 */
let packed: { minute: number; state: Buffer } | undefined;

/** Returns the demo state of the service, which is the same at every start. */
export function createState(): State {
	const minute = Math.floor(now().getTime() / 60_000);
	if (packed?.minute !== minute) {
		const state = emptyState();
		for (const seed of seeds) seed(state);
		packed = { minute, state: serialize(state) };
	}
	return deserialize(packed.state);
}
