import { get } from 'svelte/store';

import { checkRegisterEmail } from '#lib/core/api/accounts.ts';
import { getReviews } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import * as users from '#lib/core/api/users.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { CODE_LENGTH } from '#lib/core/field-rules.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { reconnectsWithin } from '#lib/core/network-return.ts';
import type { UserFigures, UserOverview } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { explain, showFailure } from '#lib/core/saving/error-messages.ts';
import { isPermanentFailure } from '#lib/core/saving/user-files.ts';
import {
	noteSignOut,
	signOut,
	cancelSignOut,
	type SignOutNote
} from '#lib/core/session/sign-out.ts';
import { user } from '#lib/core/stores.ts';

const WRONG_CODE = 'ctx.delete_account.wrong_code';
/** Time in ms to wait for the network after a lost response. */
const AWAY_MS = 120_000;

/** Data that will be deleted with the account. */
export interface AccountSummary {
	overview: UserOverview;
	activity: UserFigures;
	/** Covers of the most recently bought series. */
	covers: string[];
}

export class AccountDeletion {
	step = $state<'summary' | 'confirm' | 'success'>('summary');
	/** Undefined while loading. */
	summary = $state.raw<AccountSummary>();
	code = $state('');
	codeError = new ValidationError(() => this.code);
	busy = $state(false);
	#left = false;
	/** Sign-out that is completed when the popup closes. Undefined if the account still exists. */
	#signOutNote?: SignOutNote;

	/**
	 * Loads the summary. Data that can't be loaded is omitted, so that errors don't prevent the deletion.
	 */
	async load(): Promise<void> {
		const { username = '' } = get(user);
		const [record, reviews, library] = await Promise.all([
			users.getUser(),
			getReviews({ username, sort: { field: 'date', direction: 'asc' } }),
			users.getUserLibrary({
				username,
				format: 'digital',
				limit: 3,
				sort: { field: 'dateAdded', direction: 'desc' },
				filter: { purchased: true }
			})
		]);
		const { overview, activity = {} } = record.error ? get(user) : record.data;
		this.summary = {
			overview: { ...overview, reviews: reviews.error ? 0 : reviews.data.totalItems },
			activity,
			covers: library.error ? [] : library.data.page.map(({ coverImage }) => coverImage ?? '')
		};
	}

	/** Requests a confirmation code by e-mail. */
	async askCode(): Promise<void> {
		if (this.busy) return;
		this.busy = true;
		const answer = await users.requestAccountDeletion();
		this.busy = false;
		if (answer.error) showFailure(answer);
		else this.step = 'confirm';
	}

	async confirm(): Promise<void> {
		if (this.busy) return;
		this.codeError.begin();
		if (this.code.length !== CODE_LENGTH) {
			this.codeError.text = get(t)(this.code ? WRONG_CODE : 'ctx.delete_account.empty_code');
			return;
		}
		this.busy = true;
		const answer = await this.#delete();
		this.busy = false;
		if (answer.error) {
			this.codeError.text = explain(answer, { 'USER_ERROR.CODE_INCORRECT': WRONG_CODE });
		} else this.step = 'success';
		if (this.#left) this.leave();
	}

	/** Called when the popup is closed, possibly during a request. */
	leave(): void {
		this.#left = true;
		if (this.#signOutNote && !this.busy) void signOut(routes.home(), this.#signOutNote);
	}

	/**
	 * Deletes the account. A note on the device ensures that the user is signed out even if they close the
	 * popup or the app during the request.
	 */
	async #delete(): Promise<ApiResult> {
		const { email = '', username } = get(user);
		await this.#note({ isOver: false });
		const answer = await users.deleteAccount({ code: this.code });
		const isLost = answer.error && !isPermanentFailure(answer);
		if (isLost) await reconnectsWithin(AWAY_MS);
		// After a lost response, the account is deleted if its e-mail address is available again.
		const fate = isLost ? await checkRegisterEmail(email) : answer;
		await this.#note(fate.error ? undefined : { isOver: true, deleted: username });
		return fate.error ? answer : fate;
	}

	async #note(note?: SignOutNote): Promise<void> {
		this.#signOutNote = note;
		await (note ? noteSignOut(note) : cancelSignOut());
	}
}
