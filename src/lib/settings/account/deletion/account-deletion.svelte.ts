import { get } from 'svelte/store';

import { getReviews } from '#lib/core/api/community.ts';
import * as users from '#lib/core/api/users.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { UserFigures, UserOverview } from '#lib/core/records.ts';
import { accountDeleted, user } from '#lib/core/stores.ts';

const CODE_LENGTH = 6;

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
	codeError = $state('');
	busy = $state(false);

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
		const { error } = await users.requestAccountDeletion();
		this.busy = false;
		if (error) showGenericError();
		else this.step = 'confirm';
	}

	async confirm(): Promise<void> {
		if (this.busy) return;
		this.codeError = '';
		if (this.code.length !== CODE_LENGTH) return this.#refuseCode(this.code && 'wrong_code');
		this.busy = true;
		const { error, data } = await users.deleteAccount({ code: this.code });
		this.busy = false;
		if (!error) {
			accountDeleted.set(true);
			this.step = 'success';
			return;
		}
		if (data === 'USER_ERROR.CODE_INCORRECT') this.#refuseCode('wrong_code');
		showGenericError();
	}

	#refuseCode(reason: string): void {
		this.codeError = get(t)(`ctx.delete_account.${reason || 'empty_code'}`);
	}
}
