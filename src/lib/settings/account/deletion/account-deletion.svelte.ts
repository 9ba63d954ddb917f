import { get } from 'svelte/store';

import { checkRegisterEmail } from '#lib/core/api/accounts.ts';
import { getReviews } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import * as users from '#lib/core/api/users.ts';
import { Fault } from '#lib/core/fault.svelte.ts';
import { CODE_LENGTH } from '#lib/core/field-rules.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { returnsWithin } from '#lib/core/network-return.ts';
import type { UserFigures, UserOverview } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { explain, tellFailure } from '#lib/core/saving/refusals.ts';
import { isRefusal } from '#lib/core/saving/waiting.ts';
import {
	noteFarewell,
	signOut,
	takeBackFarewell,
	type Farewell
} from '#lib/core/session/sign-out.ts';
import { user } from '#lib/core/stores.ts';

const WRONG_CODE = 'ctx.delete_account.wrong_code';
/** So long a network that went with the answer may stay away. */
const AWAY_MS = 120_000;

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
	/** How the user leaves together with the popup; missing as long as they stay. */
	#farewell?: Farewell;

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
		const answer = await this.#delete();
		this.busy = false;
		if (answer.error) {
			this.codeError.text = explain(answer, { 'USER_ERROR.CODE_INCORRECT': WRONG_CODE });
		} else this.step = 'success';
		if (this.#left) this.leave();
	}

	/** The popup has gone, whichever way, perhaps before the service has answered. */
	leave(): void {
		this.#left = true;
		if (this.#farewell && !this.busy) void signOut(routes.home(), this.#farewell);
	}

	/** The user leaves with the popup, or the app, while the request runs and once the account is deleted. */
	async #delete(): Promise<ApiResult> {
		const { email = '', username } = get(user);
		await this.#note({ isOver: false });
		const answer = await users.deleteAccount({ code: this.code });
		const isLost = answer.error && !isRefusal(answer);
		if (isLost) await returnsWithin(AWAY_MS);
		// The account may have gone all the same: then the address is free again.
		const fate = isLost ? await checkRegisterEmail(email) : answer;
		await this.#note(fate.error ? undefined : { isOver: true, deleted: username });
		return fate.error ? answer : fate;
	}

	async #note(farewell?: Farewell): Promise<void> {
		this.#farewell = farewell;
		await (farewell ? noteFarewell(farewell) : takeBackFarewell());
	}
}
