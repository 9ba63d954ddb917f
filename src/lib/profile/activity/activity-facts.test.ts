/*
 * Checks the targets, texts, pictures and visibility of public activities, and the looks and texts
 * of the account's log. `entry` builds a minimal activity, and `full` contains the series, user
 * and transaction that targets depend on, so a case only has to vary the action and the
 * description.
 */
import { expect, test } from 'vitest';
import type { Activity, ActivityContent, Serie } from '#lib/core/records.ts';
import { lookOf, textsOf } from './account-activity.ts';
import { isPublic, picturesOf, targetOf, activityText } from './activity-facts.ts';

const serie = (name: string) =>
	({ pathName: name, title: { it: name }, coverImage: `${name}.webp` }) as Serie;
const entry = (action: string, content: ActivityContent = {}): Activity => ({
	action,
	createdAt: '2026-03-01',
	content
});
const full: ActivityContent = {
	series: [serie('Luna'), serie('Sole')],
	entityId: { _id: 'e1', username: 'anna', profileImage: 'anna.webp' },
	transaction: { _id: 't1', volumes: [], volumesNumber: 2 }
};

// Purchases and sent gifts open the transaction only for their owner; others are led to the
// series. A discussion has no target even with full content.
test.each([
	['add', undefined, 'serie', 'serie'],
	['review', undefined, 'review', 'review'],
	['friend', undefined, 'friend', 'friend'],
	['discussion', undefined, undefined, undefined],
	['purchase', 'purchase', 'transaction', 'serie'],
	['gift', 'giftSent', 'transaction', 'serie'],
	['gift', 'giftReceived', 'gift', 'serie']
])(
	'%s (%s) opens %s in the user’s own activities, and %s in those of others',
	(action, description, own, other) => {
		const activity = entry(action, { ...full, description });
		expect([targetOf(activity, true), targetOf(activity, false)]).toEqual([own, other]);
		// Without a series, user or transaction there is nothing to open, so the result is
		// undefined even where the table names a target.
		expect(targetOf(entry(action, { description }), true)).toBeUndefined();
	}
);

test('uses placeholders for deleted series and users', () => {
	expect(activityText(entry('purchase', { ...full, description: 'purchase' }), true)).toEqual([
		'ctx.activities.purchase',
		expect.objectContaining({ title: 'Luna, Sole', username: 'anna', nVolumes: 2 })
	]);
	// The content is empty here, so each parameter needs its fallback, and the key comes from the
	// action because there is no description. The title only has to be non-empty, since
	// `serieName` decides its wording.
	expect(activityText(entry('gift'), true)).toEqual([
		'ctx.activities.gift',
		expect.objectContaining({
			title: expect.stringMatching(/./),
			username: 'amico',
			nVolumes: "un po' di"
		})
	]);
	expect(picturesOf(entry('add', full))).toEqual(['Luna.webp', 'Sole.webp']);
	// The entry has no `user`, but its place is kept as undefined, so the friend's picture remains
	// the second one.
	expect(picturesOf(entry('friend', { entityId: full.entityId }))).toEqual([
		undefined,
		'anna.webp'
	]);
	expect(picturesOf(entry('group'))).toEqual([]);
});

// The group departure and the ban are hidden by their descriptions although their actions are
// public. The account entry is hidden by its action.
test.each([
	['group', 'joinMember', true],
	['group', 'leaveMember', false],
	['discussion', 'banMember', false],
	['account', 'changeEmail', false]
])('shows %s %s to others: %s', (action, description, seen) => {
	expect(isPublic(entry(action, { description }))).toBe(seen);
});

// "soon" has no entry in `LOOKS`, so these rows check the fallback to the action and the special
// case for tickets.
test.each([
	['account', { description: 'changePassword' }, 'password', 'profile'],
	['account', { description: 'soon', entityKind: 'Ticket' }, 'confirmation_number', 'tickets'],
	['account', { description: 'soon' }, 'info', 'profile'],
	['role', { description: 'soon' }, 'person', undefined],
	['ticket', {}, 'confirmation_number', 'tickets']
])('finds the icon and the link of %s %o', (action, content, icon, leadsTo) => {
	expect(lookOf(entry(action, content))).toMatchObject({ icon, leadsTo });
});

test('takes the new e-mail address from an activity’s details, unless they are malformed', () => {
	const words = (info: string) =>
		textsOf(entry('account', { description: 'changeEmail', email: 'old@x.it', info }));
	expect(words('{"newEmail":"new@x.it"}').title.email).toBe('new@x.it');
	// The details can't be parsed, so the address from the content remains.
	expect(words('{broken').title.email).toBe('old@x.it');
	expect(textsOf(entry('account', { description: 'soon' })).key).toBeUndefined();
});
