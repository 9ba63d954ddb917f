import type { FastifyRequest } from 'fastify';
import { currentUser, filterOf, paramsOf, requireUser, userNamed } from '../request.ts';
import { contains } from '../catalogue/search.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { ownerOf } from '../library/library.ts';
import { sortedPage } from '../pagination.ts';
import { friendshipBetween, notify, record } from '../social/people.ts';
import { newId, userSummary } from '../state.ts';
import type { Friendship, User } from './model.ts';
import { friendship } from './views.ts';

export const friendRoutes: Routes = (app, state) => {
	const entry = ({ _id }: Friendship, user: User, viewer?: User) => ({
		_id,
		userId: user._id,
		username: user.username,
		profileImage: user.profileImage,
		isFriend: viewer && viewer !== user ? friendship(state, viewer, user) : undefined
	});
	const byId = (id: string) => state.users.find(({ _id }) => _id === id);

	app.post(`${main}/users/:username/friends`, (request) => {
		const owner = ownerOf(request);
		const viewer = currentUser(request);
		const { username: wanted } = filterOf<{ username: string }>(request);
		const friends = state.friendships
			.filter(({ from, to, accepted }) => accepted && [from, to].includes(owner._id))
			.flatMap((one) => {
				const other = byId(one.from === owner._id ? one.to : one.from);
				return other && contains(other.username, wanted) ? [entry(one, other, viewer)] : [];
			});
		return sortedPage(request, friends, { username: 'username' }, { field: 'username' });
	});

	app.get(`${main}/users/friend/received`, (request) => {
		const user = requireUser(request);
		return state.friendships
			.filter(({ to, accepted }) => !accepted && to === user._id)
			.flatMap((one) => {
				const other = byId(one.from);
				return other ? [entry(one, other, user)] : [];
			});
	});

	/** Returns the signed-in user, the user named in the path, and their friendship, if any. */
	const pair = (request: FastifyRequest) => {
		const user = requireUser(request);
		const other = userNamed(state, paramsOf(request).username);
		if (other === user) fail(400, 'FRIEND_ERROR.THAT_IS_YOU');
		return { user, other, known: friendshipBetween(state, user._id, other._id) };
	};
	/** Returns a pending friend request that the signed-in user received ("to") or sent ("from"). */
	const waiting = (request: FastifyRequest, side: 'from' | 'to') => {
		const { user, other, known } = pair(request);
		if (!known || known.accepted || known[side] !== user._id) {
			fail(404, 'FRIEND_ERROR.REQUEST_NOT_FOUND');
		}
		return { user, other, known };
	};
	const end = (known: Friendship) => {
		state.friendships.splice(state.friendships.indexOf(known), 1);
	};
	const accept = (known: Friendship, user: User, other: User) => {
		known.accepted = true;
		const data = { user: userSummary(user) };
		notify(state, other._id, 'friend_accepted', `Tu e ${user.username} siete amici`, '', data);
		record(state, user._id, 'friend', { user: other._id });
		record(state, other._id, 'friend', { user: user._id });
	};

	app.post(`${main}/users/friend/request/:username`, (request) => {
		const { user, other, known } = pair(request);
		if (known?.accepted || known?.from === user._id) fail(409, 'FRIEND_ERROR.ALREADY_REQUESTED');
		if (known) return accept(known, user, other);
		state.friendships.push({
			_id: newId(state),
			from: user._id,
			to: other._id,
			accepted: false,
			createdAt: now().toISOString()
		});
		const title = `${user.username} vuole essere tuo amico`;
		notify(state, other._id, 'friend_request', title, '', { user: userSummary(user) });
	});

	app.put(`${main}/users/friend/accept/:username`, (request) => {
		const { user, other, known } = waiting(request, 'to');
		accept(known, user, other);
	});

	app.put(`${main}/users/friend/decline/:username`, (request) => {
		end(waiting(request, 'to').known);
	});

	app.delete(`${main}/users/friend/remove-pending/:username`, (request) => {
		end(waiting(request, 'from').known);
	});

	app.delete(`${main}/users/friend/remove/:username`, (request) => {
		const { known } = pair(request);
		if (!known?.accepted) fail(404, 'FRIEND_ERROR.NOT_FRIENDS');
		end(known);
	});
};
