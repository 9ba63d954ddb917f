/*
 * Fills `state.activities` from the demo library, reviews, threads, friendships, transactions and
 * tickets, then adds fixed events for two demo users. Those collections must be filled first,
 * because each loop only reads what is already in the state. Entries are appended source by
 * source, not in order of date.
 */
import { daysFromNow } from '../clock.ts';
import { findSerie, findUser, idOf, type State } from '../state.ts';
import { generalBoardId, type Activity } from './model.ts';

/** Creates the activity feeds from other demo records, so that all entries link to existing pages. */
export function seedActivities(state: State): void {
	const add = (
		userId: string,
		action: string,
		createdAt: string,
		content: Activity['content']
	): void => {
		// The ID depends on the position in the list: the first entry of an empty list uses
		// `activity 0`. Inserting an entry earlier therefore changes the IDs of those after it.
		const _id = idOf(`activity ${state.activities.length}`);
		state.activities.push({ _id, userId, action, createdAt, content });
	};

	for (const { userId, pathName, status, format, dateAdded, updatedAt } of state.library) {
		add(userId, 'add', dateAdded, { series: [pathName], format: format[0] });
		// These two statuses double as action names and add a second entry, dated at the last
		// update. Other statuses leave only the `add` entry.
		if (status === 'completed' || status === 'drop') {
			add(userId, status, updatedAt, { series: [pathName] });
		}
	}
	for (const { _id, userId, pathName, text, createdAt } of state.reviews) {
		if (text) add(userId, 'review', createdAt, { series: [pathName], entity: _id });
	}
	for (const { _id, userId, entityId, thread, createdAt } of state.threads) {
		// Skips replies, and also posts on the general board, which belong to no series.
		if (thread || entityId === generalBoardId) continue;
		const comment = findSerie(state, entityId);
		// The entity of a post is either a series or a discussion. If `findSerie` finds nothing,
		// the series comes from the discussion, and the entry becomes a `discussion` instead of a
		// `comment`.
		const pathName =
			comment?.pathName ?? state.discussions.find((one) => one._id === entityId)?.pathName;
		if (!pathName) continue;
		add(userId, comment ? 'comment' : 'discussion', createdAt, { series: [pathName], entity: _id });
	}
	for (const { from, to, accepted, createdAt } of state.friendships) {
		if (!accepted) continue;
		// Each friendship appears in both feeds, with the other person as `user`.
		add(from, 'friend', createdAt, { user: to });
		add(to, 'friend', createdAt, { user: from });
	}
	for (const { _id, kind, userId, receiverId, date, volumes = [] } of state.transactions) {
		if (kind !== 'volumes') continue;
		// Three volumes of one series give a single `pathName`, so the entry names the series
		// once.
		const series = [...new Set(volumes.map(({ pathName }) => pathName))];
		if (userId === receiverId) {
			add(userId, 'purchase', date, { series, transaction: _id, description: 'purchase' });
			continue;
		}
		// A gift gives two entries for one transaction: the giver's names the receiver, and the
		// receiver's names the giver.
		const gift = { series, transaction: _id };
		add(userId, 'gift', date, { ...gift, description: 'giftSent', user: receiverId });
		add(receiverId, 'gift', date, { ...gift, description: 'giftReceived', user: userId });
	}

	const reader = findUser(state, 'lettore')!._id;
	const group = {
		group: 'Lettori in ritardo',
		groupImage: '/images/banners/lettori-in-ritardo.webp'
	};
	// Days are relative to now, so negative numbers lie in the past. The group ban from day -280
	// until day -273, for example, lasted a week.
	const events: [days: number, action: string, content: Activity['content']][] = [
		[-11, 'group', { ...group, description: 'joinMember' }],
		[-260, 'group', { ...group, description: 'leaveMember' }],
		[-280, 'group', { ...group, description: 'banMember', until: daysFromNow(-273) }],
		[
			-300,
			'discussion',
			{
				...group,
				description: 'banMember',
				discussion: 'Finali alternativi',
				until: daysFromNow(-299)
			}
		],
		[-3, 'account', { description: 'publicProfile' }],
		[-6, 'account', { description: 'privateProfile' }],
		[-38, 'account', { description: 'changePassword' }],
		[
			-90,
			'account',
			{ description: 'changeEmail', info: JSON.stringify({ newEmail: 'lettore@example.com' }) }
		],
		[-310, 'account', { description: 'ban', until: daysFromNow(-309) }],
		[-70, 'role', { description: 'addStafferRole' }],
		[-20, 'role', { description: 'removeStafferRole' }]
	];
	for (const [days, action, content] of events) add(reader, action, daysFromNow(days), content);
	const { _id: banned, ban } = findUser(state, 'troll_sospeso')!;
	// The start comes from the user's own ban record, but the end is always 11 days ahead.
	add(banned, 'account', ban!.startDate, { description: 'ban', until: daysFromNow(11) });
	for (const { _id, userId, createdAt, messages } of state.tickets) {
		// `info` is a JSON string, not an object. A ticket without messages gives `{}`, because
		// `JSON.stringify` leaves out undefined values.
		const info = JSON.stringify({ ticketTitle: messages[0]?.text });
		add(userId, 'ticket', createdAt, { ticket: `#${_id.slice(-4)}`, info });
	}
}
