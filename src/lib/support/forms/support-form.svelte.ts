import { onDestroy } from 'svelte';
import { fromStore, get } from 'svelte/store';

import type { ApiResult } from '#lib/core/api/request.ts';
import { nextDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { openPopup } from '#lib/core/history/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import { logged, offlineNavigation, user } from '#lib/core/stores.ts';
import { findFaults } from './form-rules.ts';

interface Fields {
	message: string;
	email: string;
}

interface Options<F extends Fields> {
	id: string;
	/** Returns the initial values of the fields. */
	start: () => F;
	/** Minimum length of the message. */
	minLength: number;
	maxLength?: number;
	save: (fields: F) => Promise<ApiResult>;
	/** Guests have to sign in before sending. Their input is kept. */
	membersOnly?: boolean;
}

const RESEND_AFTER_MS = 2000;

const owner = fromStore(user);
export const ownEmail = () => owner.current.email ?? '';
export const ownName = () => owner.current.username ?? '';

/**
 * Form for a support request. Input of signed-in users is kept on the device until it is sent. A guest's
 * input is discarded when they leave the page, because the next guest may be another person.
 */
export class SupportForm<F extends Fields = Fields> {
	/** Error messages by field. */
	errors = $state<Record<string, string>>({});
	readonly options: Options<F>;
	readonly #draft: Draft<F>;
	/** Whether a guest was asked to sign in, which may lead to other pages. */
	#waitsForLogin = false;
	/** Time of the last successful request. */
	#sentAt = -Infinity;

	constructor(options: Options<F>) {
		this.options = options;
		this.#draft = nextDraft(`support ${options.id}`, options.start, true);
		onDestroy(() => {
			if (!get(logged) && !this.sending && !this.#waitsForLogin) this.#draft.discard();
		});
	}

	get fields(): F {
		return this.#draft.fields;
	}

	get sending(): boolean {
		return this.#draft.sending;
	}

	/** Returns whether the request was sent. */
	async send(): Promise<boolean> {
		// Ignores a second tap, which would report the emptied fields as missing.
		if (performance.now() - this.#sentAt < RESEND_AFTER_MS) return false;
		const { minLength, maxLength, save, membersOnly = false } = this.options;
		if (get(offlineNavigation)) {
			showNotice(get(t)('ctx.offline.not_logged'));
			return false;
		}
		const faults = Object.entries(findFaults(this.fields, minLength, maxLength));
		this.errors = Object.fromEntries(
			faults.map(([field, code]) => [field, get(t)(`ctx.support.form_errors.${code}`)])
		);
		if (faults.length > 0) {
			showNotice(get(t)('common.form_error'));
			return false;
		}
		if (membersOnly && !get(logged)) {
			this.#waitsForLogin = true;
			void openPopup('showPopupLogin');
			return false;
		}
		const sent = await this.#draft.send(async (fields) => {
			const { error } = await save(fields);
			if (error) showGenericError();
			return !error;
		});
		if (sent) this.#sentAt = performance.now();
		return sent ?? false;
	}
}
