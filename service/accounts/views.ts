/*
 * Shapes users for responses. `ownView` starts from the whole user record, while `publicView`
 * starts from a short list of fields and adds the rest if `canSee` allows it. Both take the
 * resolved favourites and the counts from the same helpers, which search the state on each call,
 * so nothing here is stored or needs updating.
 */
import { cardView } from '../catalogue/views.ts';
import { canSee, friendshipBetween } from '../social/people.ts';
import { findSerie, type State } from '../state.ts';
import type { User } from './model.ts';

export type FriendshipState = 'friend' | 'not_friend' | 'pending_sent' | 'pending_received';

export function friendship(state: State, viewer: User, other: User): FriendshipState {
	const known = friendshipBetween(state, viewer._id, other._id);
	if (!known) return 'not_friend';
	if (known.accepted) return 'friend';
	// The same record reads differently from each end: if A asked B, A sees `pending_sent` and B
	// sees `pending_received`.
	return known.from === viewer._id ? 'pending_sent' : 'pending_received';
}

/**
 * Users store path names of series and IDs of characters. Those that no longer match a record are
 * left out, so the lists can be shorter than the stored ones.
 */
function favorites(state: State, user: User) {
	return {
		favoriteSeries: user.favoriteSeries
			.map((pathName) => findSerie(state, pathName))
			.filter((serie) => serie !== undefined)
			.map((serie) => cardView(state, serie)),
		favoriteCharacters: user.favoriteCharacters
			.map((id) => state.characters.find(({ _id }) => _id === id))
			.filter((character) => character !== undefined)
	};
}

/**
 * Counts afresh from the state. With 2 series being read and 3 completed, `ongoing` is 2 and
 * `read` is 5. A record whose format includes both digital and paper counts in both. Paper wishes
 * count single numbers, not entries.
 */
function counters(state: State, user: User) {
	const library = state.library.filter(({ userId }) => userId === user._id);
	const wishes = state.wishlists.filter(({ userId }) => userId === user._id);
	const friends = state.friendships.filter(
		({ from, to, accepted }) => accepted && (from === user._id || to === user._id)
	);
	const having = (status: string) => library.filter((record) => record.status === status).length;
	return {
		overview: {
			friends: friends.length,
			series: library.length,
			groups: 0,
			discussions: state.discussions.filter(({ members }) => members.includes(user._id)).length,
			reviews: state.reviews.filter(({ userId, text }) => userId === user._id && text).length
		},
		activity: {
			library: library.length,
			digital: library.filter(({ format }) => format.includes('digital')).length,
			paper: library.filter(({ format }) => format.includes('paper')).length,
			reading: having('reading'),
			ongoing: having('reading'),
			completed: having('completed'),
			read: having('reading') + having('completed'),
			wishlistDigital: wishes.reduce((sum, { digital }) => sum + digital.length, 0),
			wishlistPaper: wishes.flatMap(({ paper }) => paper.flatMap(({ number }) => number)).length
		}
	};
}

/** Profile of the signed-in user, as responses contain it. */
export function ownView(state: State, user: User) {
	const { hasPassword, ...fields } = user;
	// The order matters: the favourites come after `fields`, so that full records replace the
	// stored path names and IDs.
	return {
		...fields,
		// The app offers to create a password if `hasPassword` is present, whatever its value.
		...(hasPassword ? {} : { hasPassword }),
		...favorites(state, user),
		...counters(state, user)
	};
}

/** Profile of a user as other users see it; a private one is reduced. */
export function publicView(state: State, user: User, viewer?: User) {
	// Fields are picked by name, so a field added to `User` stays out of other people's view until
	// it's listed here.
	const { _id, username, profileImage, coverImage, bio, location, role, signUpDate } = user;
	const open = canSee(state, user, viewer);
	const { showFavoriteSeries, showFavoriteCharacters } = user.settings;
	const { favoriteSeries, favoriteCharacters } = favorites(state, user);
	// For a closed profile, `open` is false and spreading it adds nothing, so those fields are
	// absent. In an open one, favourites that the user hides are empty lists instead.
	return {
		_id,
		username,
		profileImage,
		coverImage,
		role,
		signUpDate,
		privateProfile: user.settings.privateProfile,
		isFriend: viewer && viewer !== user ? friendship(state, viewer, user) : undefined,
		...(open && {
			bio,
			location,
			...counters(state, user),
			favoriteSeries: showFavoriteSeries ? favoriteSeries : [],
			favoriteCharacters: showFavoriteCharacters ? favoriteCharacters : []
		})
	};
}
