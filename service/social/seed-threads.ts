import type { Serie } from '../catalogue/model.ts';
import { now } from '../clock.ts';
import { dice } from '../seed/dice.ts';
import { idOf, type State } from '../state.ts';
import { Casting, readable, toHtml } from './casting.ts';
import { discussionOf } from './discussions.ts';
import { generalBoardId, type Thread } from './model.ts';
import { serieComments, volumeComments } from './texts/comments.ts';
import { generalThreads, serieThreads, tagColors, type WrittenThread } from './texts/threads.ts';

const minute = 60 * 1000;

type WrittenTalk = Pick<WrittenThread, 'text'> & Partial<WrittenThread>;

export function seedThreads(state: State): void {
	const luck = dice('threads');
	const casting = new Casting(state, luck);
	state.threadTags = Object.entries(tagColors).map(([name, color]) => ({
		_id: idOf(`tag ${name}`),
		name,
		color
	}));

	const add = (
		entityId: string,
		userId: string,
		text: string,
		createdAt: string,
		more: Partial<Thread> = {}
	): Thread => {
		const thread: Thread = {
			_id: idOf(`thread ${state.threads.length}`),
			entityId,
			userId,
			title: '',
			text,
			createdAt,
			attachments: [],
			tags: [],
			mentions: [],
			hide: false,
			...more
		};
		state.threads.push(thread);
		return thread;
	};

	/** Adds a post about a series with its replies, which follow at random intervals. */
	const talk = (entityId: string, written: WrittenTalk, serie: Serie, createdAt: string) => {
		const { title = '', text, tags = [], spoiler, replies = [] } = written;
		const other = casting.otherThan(serie);
		const fill = (words: string, hidden?: boolean) =>
			toHtml(casting.fill(words, serie, other), hidden);
		const talks = replies.map((one) => (typeof one === 'string' ? { text: one } : one));
		// The post's author also writes most replies to replies, so their gender must fit those texts.
		const back = talks.filter(({ to }) => to !== undefined).map((one) => one.text);
		const people = new Set<string>();
		const newPerson = (words: string) => {
			const { _id } = casting.writerOf(words, people);
			people.add(_id);
			return _id;
		};
		const drawn = tags.includes('Fan art') && /disegnato/i.test(title);
		const thread = add(
			entityId,
			newPerson([title, text, ...back].join(' ')),
			fill(text, spoiler),
			createdAt,
			{
				title: casting.fill(title, serie, other),
				tags: tags.map((name) => idOf(`tag ${name}`)),
				attachments: drawn ? [{ image: `/images/banners/${serie.pathName}.webp` }] : []
			}
		);

		let time = Date.parse(createdAt);
		const given: Thread[] = [];
		for (const { text: words, to, spoiler: hidden } of talks) {
			time += Math.min(luck.between(3, 700) * minute, (now().getTime() - time) / 3);
			const parent = to === undefined ? undefined : given[to];
			const earlier = given.find(({ _id }) => _id === parent?.respondsTo);
			const author = !parent
				? newPerson(words)
				: parent.userId === thread.userId
					? (earlier?.userId ?? newPerson(words))
					: thread.userId;
			given.push(
				add(entityId, author, fill(words, hidden), new Date(time).toISOString(), {
					thread: thread._id,
					respondsTo: parent?._id
				})
			);
		}
	};

	generalThreads.forEach((written, index) => {
		const date = new Date(now().getTime() - (index * 2.6 + luck.next()) * 24 * 60 * minute);
		talk(generalBoardId, written, casting.favour(casting.series), date.toISOString());
	});
	for (const written of serieThreads) {
		const serie = casting.favour(casting.series.filter((one) => readable(one).length > 2));
		const board = serie.officialGroup.seriesDiscussion._id;
		talk(board, written, serie, casting.momentSince(serie.createdAt, 150));
	}

	const discussed = casting.series.filter((one) => readable(one).length > 1).slice(0, 12);
	const volumes = discussed.flatMap((serie) =>
		readable(serie)
			.slice(0, 2)
			.map((volume) => ({ serie, volume }))
	);
	for (const turn of [0, 1]) {
		volumeComments.forEach((comment, index) => {
			const { serie, volume } = volumes[(index * 5 + turn * 7) % volumes.length]!;
			const written = typeof comment === 'string' ? { text: comment } : comment;
			const date = casting.momentSince(serie.createdAt, 120);
			// The texts are used twice, but their replies only once, since repeated conversations are
			// conspicuous.
			talk(volume.discussion._id, turn ? { ...written, replies: [] } : written, serie, date);
		});
	}

	serieComments.forEach(({ emoji, text }, index) => {
		const serie = casting.series[index % 9]!;
		const author = casting.writerOf(text)._id;
		const date = casting.momentSince(serie.createdAt);
		add(serie.pathName, author, toHtml(casting.fill(text, serie)), date, { emoji });
	});

	for (const { entityId, userId } of state.threads) {
		const discussion = discussionOf(state, entityId);
		if (!discussion) continue;
		if (!discussion.members.includes(userId)) discussion.members.push(userId);
	}
	for (const discussion of state.discussions) {
		const own = state.threads.filter(({ entityId }) => entityId === discussion._id);
		discussion.updatedAt =
			own
				.map(({ createdAt }) => createdAt)
				.sort()
				.at(-1) ?? discussion.updatedAt;
	}
}
