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

/** Each builds on what those before it have filled in. */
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

/** Unpacked in a fifth of the time that filling in takes. Its dates count from now, so it soon ages. */
let packed: { minute: number; state: Buffer } | undefined;

/** What the service knows at its start: always the same. */
export function createState(): State {
	const minute = Math.floor(now().getTime() / 60_000);
	if (packed?.minute !== minute) {
		const state = emptyState();
		for (const seed of seeds) seed(state);
		packed = { minute, state: serialize(state) };
	}
	return deserialize(packed.state);
}
