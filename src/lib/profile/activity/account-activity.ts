/*
 * Maps an entry of the account's log to its look (picture, icon and link) and to the key and
 * parameters of its text. `lookOf` and `textsOf` both go through `kindOf`, which prefers the
 * specific key "action.description" and falls back to the action, so an entry with an unfamiliar
 * description still has an icon. Details stored as JSON in `info` replace parameters of the title,
 * while the subtitle keeps those of the activity itself.
 */
import { formatDate } from '#lib/core/dates.ts';
import type { Activity, ActivityContent } from '#lib/core/records.ts';
import type { IconName } from '#lib/kit/media/icons.ts';

/** Activities that only the account's owner can see. */
export const SYSTEM_ACTIVITY_ACTIONS = ['account', 'role', 'ticket'];

/** Page or settings tab that an entry of the account's log opens. */
export type AccountTarget = 'profile' | 'roles' | 'tickets' | 'ban';

interface Look {
	picture: 'profile' | 'group' | 'service';
	icon: IconName;
	outlined?: boolean;
	leadsTo?: AccountTarget;
}

const ofProfile = (icon: IconName, outlined = true): Look => ({
	picture: 'profile',
	icon,
	outlined,
	leadsTo: 'profile'
});
const ofRole = (icon: IconName): Look => ({ picture: 'profile', icon, leadsTo: 'roles' });
const ofGroup = (icon: IconName): Look => ({ picture: 'group', icon });
const ofService = (icon: IconName, leadsTo?: AccountTarget): Look => ({
	picture: 'service',
	icon,
	leadsTo
});

/** Icons and links by action or, more specifically, by "action.description". */
const LOOKS: Record<string, Look> = {
	account: ofService('info', 'profile'),
	'account.privateProfile': ofProfile('public_off'),
	'account.publicProfile': ofProfile('public'),
	'account.changeEmail': ofProfile('email'),
	'account.changePassword': ofProfile('password', false),
	'account.ban': ofService('block', 'ban'),
	'account.createTicket': ofService('confirmation_number', 'tickets'),
	group: ofService('groups'),
	'group.banMember': { ...ofGroup('block'), leadsTo: 'ban' },
	'group.joinMember': ofGroup('groups'),
	'group.leaveMember': ofGroup('group_off'),
	discussion: ofService('question_answer'),
	'discussion.banMember': ofGroup('block'),
	role: ofService('person'),
	'role.addStafferRole': ofRole('person'),
	'role.addEditorRole': ofRole('person'),
	'role.addNewserRole': ofRole('person'),
	'role.removeStafferRole': ofRole('person_off'),
	'role.removeEditorRole': ofRole('person_off'),
	'role.removeNewserRole': ofRole('person_off'),
	ticket: { ...ofService('confirmation_number', 'tickets'), outlined: true }
};

/** Returns the key in `LOOKS`. For an unknown description this is the action alone. */
function kindOf({ action, content: { description, entityKind } }: Activity): string {
	// Without a description this becomes, for example, "ticket.undefined", which has no entry, so
	// the action alone is used.
	const kind = `${action}.${description}`;
	if (kind in LOOKS) return kind;
	// With the unlisted description "soon", an account entry about a ticket still gets the
	// ticket's icon and link; with another entity kind it gets those of "account".
	return action === 'account' && entityKind === 'Ticket' ? 'account.createTicket' : action;
}

/**
 * Requires an action that has its own entry in `LOOKS`, because `kindOf` may return the bare
 * action without looking it up.
 */
export const lookOf = (activity: Activity) => LOOKS[kindOf(activity)]!;

/**
 * Returns the translation key and parameters of an activity. The key is undefined for unknown
 * descriptions.
 */
export function textsOf(activity: Activity) {
	const { action, content } = activity;
	const kind = kindOf(activity);
	const { email, group, category, ticket, discussion, until } = content;
	const parameters = {
		email,
		group,
		category,
		ticket,
		discussion,
		kind: content.entityKind,
		until: until && formatDate(until, 'DD/MM/YYYY')
	};
	const { newEmail = email, ...more } = detailsOf(content);
	// A kind equal to the action means that no specific entry was found, hence no key. Tickets are
	// the exception: their entry and their text exist for the action only.
	return {
		key: action === 'ticket' || kind !== action ? `ctx.actions.${kind}` : undefined,
		title: { ...parameters, email: newEmail, ...more },
		subtitle: parameters
	};
}

function detailsOf({ info }: ActivityContent): Record<string, string> {
	try {
		// Spreading also turns a parsed `null` into an empty object, so callers can destructure
		// the result. Malformed JSON and an empty string throw and end up in the `catch` branch.
		return { ...JSON.parse(info ?? '{}') };
	} catch {
		return {};
	}
}
