import { get } from 'svelte/store';
import { getThread } from '#lib/core/api/community.ts';
import { onChange } from '#lib/core/changes.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import type { Serie, Thread, ThreadTarget } from '#lib/core/records.ts';
import { findSeries } from '#lib/comics/series-index/series-index.ts';
import { Answers } from './answers.svelte.ts';
import { Writing } from '../write/writing.svelte.ts';

const GENERAL_BOARD = 'board#general';
const PAGE = 20;

/** A post of a board with its answers, as its popup shows them. */
export class BoardThread {
	post = $state.raw<Thread>();
	/** The one whose board holds the post; nothing for the general board. */
	serie = $state.raw<Serie>();
	failed = $state(false);
	readonly answers: Answers;
	readonly writing: Writing;
	readonly #target: ThreadTarget;

	constructor(target: ThreadTarget) {
		const { threadId, thread, discussion } = target;
		this.#target = target;
		this.post = thread;
		this.answers = new Answers(threadId, PAGE);
		this.writing = new Writing(threadId, () => ({
			threadId,
			discussionId: this.post?.discussionId ?? discussion._id ?? discussion.discussionId ?? ''
		}));
	}

	get isGeneral(): boolean {
		return this.#target.pathName === GENERAL_BOARD;
	}

	/** The answer that a notification is about. */
	get wantedId(): string | undefined {
		return this.#target.subthreadId;
	}

	async load(): Promise<void> {
		this.failed = false;
		await Promise.all([this.#loadPost(), this.#loadSerie(), this.#loadWanted()]);
	}

	async #loadPost(): Promise<void> {
		if (this.post) return;
		const answer = await getThread(this.#target);
		if (answer.error) this.failed = true;
		else this.post = answer.data;
	}

	async #loadSerie(): Promise<void> {
		if (!this.isGeneral && !this.serie) {
			[this.serie] = await findSeries([this.#target.pathName]);
		}
	}

	async #loadWanted(): Promise<void> {
		if (!this.wantedId || this.answers.wanted) return;
		const found = await this.answers.find(this.wantedId);
		if (found === undefined) showGenericError();
		else if (!found) showNotice(get(t)('ctx.discussion.gone'));
	}

	/** Keeps all as the user's writing leaves it; `onDeleted` tells that the post itself is gone. */
	follow(onDeleted: () => void): () => void {
		const leaveAnswers = this.answers.follow();
		const leavePost = onChange('post', ({ post, change }) => {
			if (!this.post) return;
			if (post._id === this.post._id) {
				if (change === 'deleted') onDeleted();
				else this.post = post;
			} else if (post.thread === this.post._id && change !== 'changed') {
				const totalSubthreads = this.post.totalSubthreads + (change === 'created' ? 1 : -1);
				this.post = { ...this.post, totalSubthreads: Math.max(0, totalSubthreads) };
			}
		});
		return () => {
			leaveAnswers();
			leavePost();
		};
	}
}
