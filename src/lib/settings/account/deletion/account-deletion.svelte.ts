import { get } from 'svelte/store';

import { getReviews } from '#lib/core/api/community.ts';
import * as users from '#lib/core/api/users.ts';
import { Fault } from '#lib/core/fault.svelte.ts';
import { CODE_LENGTH } from '#lib/core/field-rules.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { UserFigures, UserOverview } from '#lib/core/records.ts';
import { explain, tellFailure } from '#lib/core/saving/refusals.ts';
import { signOut } from '#lib/core/session/sign-out.ts';
import { accountDeleted, user } from '#lib/core/stores.ts';

const WRONG_CODE = 'ctx.delete_account.wrong_code';

/** What goes with the account. */
export interface AccountSummary {
	overview: UserOverview;
	activity: UserFigures;
	/** Of the latest series bought. */
	covers: string[];
}

export class AccountDeletion {
	step = $state<'summary' | 'confirm' | 'success'>('summary');
	/** Missing while it is read. */
	summary = $state.raw<AccountSummary>();
	code = $state('');
	codeError = new Fault(() => this.code);
	busy = $state(false);
	#left = false;

	/** What cannot be read is left out: nobody has to keep an account because of it. */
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

	/** Has the code mailed. */
	async askCode(): Promise<void> {
		if (this.busy) return;
		this.busy = true;
		const answer = await users.requestAccountDeletion();
		this.busy = false;
		if (answer.error) tellFailure(answer);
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
		const answer = await users.deleteAccount({ code: this.code });
		this.busy = false;
		if (answer.error) {
			this.codeError.text = explain(answer, { 'USER_ERROR.CODE_INCORRECT': WRONG_CODE });
			return;
		}
		accountDeleted.set(true);
		this.step = 'success';
		if (this.#left) this.#signOut();
	}

	/** The popup has gone, whichever way, perhaps before the service has answered. */
	leave(): void {
		this.#left = true;
		if (this.step === 'success') this.#signOut();
	}

	/** There is nobody left to be signed in. */
	#signOut = () => void signOut();
}
