import { SvelteSet } from 'svelte/reactivity';
import { fromStore, get } from 'svelte/store';

import type { ApiResult } from '#lib/core/api/request.ts';
import { draftOf, type Draft } from '#lib/core/drafts.svelte.ts';
import { openPopup } from '#lib/core/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import { logged, offlineNavigation, user } from '#lib/core/stores.ts';
import { findFaults } from './form-rules.ts';

interface Fields {
	message: string;
	/** Null until the user types another than their own. */
	email: string | null;
	username?: string | null;
}

type Typed<F extends Fields> = { [Name in keyof F]: Exclude<F[Name], null> };

interface Options<F extends Fields> {
	/** Of one kind one is sent at a time, also when the page is left and opened again. */
	id: string;
	blank: F;
	/** Of the message. */
	minLength: number;
	maxLength?: number;
	save: (values: Typed<F>) => Promise<ApiResult>;
	/** Guests sign in first, and find their text again. */
	membersOnly?: boolean;
}

const sending = new SvelteSet<string>();
const owner = fromStore(user);

/** A request to the support. What is typed stays on the device until the service has taken it. */
export class SupportForm<F extends Fields = Fields> {
	/** Texts by field. */
	errors = $state<Record<string, string>>({});
	readonly options: Options<F>;
	readonly #draft: Draft<F>;

	constructor(options: Options<F>) {
		this.options = options;
		this.#draft = draftOf(`support ${options.id}`, options.blank);
	}

	get fields(): F {
		return this.#draft.fields;
	}

	get email(): string {
		return this.fields.email ?? owner.current.email ?? '';
	}

	set email(text: string) {
		this.fields.email = text;
	}

	get username(): string {
		return this.fields.username ?? owner.current.username ?? '';
	}

	set username(text: string) {
		this.fields.username = text;
	}

	get sending(): boolean {
		return sending.has(this.options.id);
	}

	/** Tells whether the service has it. */
	async send(): Promise<boolean> {
		const { id, minLength, maxLength, save, membersOnly = false } = this.options;
		if (this.sending) return false;
		if (get(offlineNavigation)) {
			showNotice(get(t)('ctx.offline.not_logged'));
			return false;
		}
		const { fields, email, username } = this;
		const values = { ...fields, email, ...('username' in fields && { username }) } as Typed<F>;
		const faults = Object.entries(findFaults(values, minLength, maxLength));
		this.errors = Object.fromEntries(
			faults.map(([field, code]) => [field, get(t)(`ctx.support.form_errors.${code}`)])
		);
		if (faults.length > 0) {
			showNotice(get(t)('common.form_error'));
			return false;
		}
		if (membersOnly && !get(logged)) {
			void openPopup('showPopupLogin');
			return false;
		}
		sending.add(id);
		const { error } = await save(values);
		sending.delete(id);
		if (error) showGenericError();
		else this.#draft.forget();
		return !error;
	}
}
