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

/** What the service knows at its start: always the same. */
export function createState(): State {
	const state = emptyState();
	for (const seed of seeds) seed(state);
	return state;
}
