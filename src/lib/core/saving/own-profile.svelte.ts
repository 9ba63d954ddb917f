/** Profile and settings of the signed-in user, with optimistic updates that survive a restart. */
import { fromStore, get } from 'svelte/store';
import type { ApiResult } from '../api/request.ts';
import { saveProfile, withChanges } from '../api/users.ts';
import type { UserChanges } from '../records.ts';
import { t } from '../i18n/i18n.ts';
import { failureText, showNotice } from '../notice.ts';
import { logged, user } from '../stores.ts';
import { withAttempt, withoutValues, type Attempts } from './profile-attempts.ts';
import { enqueue } from './task-queue.ts';
import { isPermanentFailure, UserFile } from './user-files.ts';

/** Fields that are kept for a retry when saving fails. Others, such as switches, are reverted. */
const RETRIED_FIELDS = ['bio', 'favoriteSeries', 'favoriteCharacters'];

class OwnProfile {
	readonly #saved = fromStore(user);
	#sent = $state.raw<UserChanges[]>([]);
	#touched = $state.raw<UserChanges>({});
	/** Whether `#touched` is to be saved, but waits for an earlier request. */
	#isQueued = $state(false);
	/** Changes that the service has rejected. They stay in their form and are left out of later saves. */
	#refused = $state.raw<UserChanges>({});
	#attempts: Attempts = {};
	/** Changes that the user has made since the last save, in contrast to those kept for a retry. */
	#entered: UserChanges = {};
	readonly #files = {
		changes: new UserFile<UserChanges>('profile', 'changes'),
		refused: new UserFile<UserChanges>('profile', 'refused'),
		attempts: new UserFile<Attempts>('profile', 'attempts')
	};
	#filesRead?: Promise<void>;

	/** The saved profile with the changes that are being saved. */
	readonly current = $derived(
		[...this.#sent, this.#isQueued ? this.#touched : {}].reduce(
			withChanges,
			this.#saved.current as UserChanges
		)
	);
	/** `current` with unsaved and rejected changes, as forms display it. */
	readonly shown = $derived([this.#refused, this.#touched].reduce(withChanges, this.current));
	readonly settings = $derived(this.shown.settings ?? {});

	/** Updates the profile on screen; `save` sends the change to the service. */
	change(changes: UserChanges): void {
		this.#touched = withChanges(this.#touched, changes);
		this.#refused = without(this.#refused, changes);
		this.#entered = { ...this.#entered, ...changes };
		void this.#writeFiles();
	}

	/**
	 * Sends all unsaved changes, including those of an earlier run of the app. Returns whether the service
	 * has saved them.
	 */
	save(): Promise<boolean> {
		this.#isQueued = get(logged) !== '';
		return enqueue('own profile', async () => {
			if (!get(logged)) return false;
			await this.#readFiles();
			this.#isQueued = false;
			const changes = this.#touched;
			if (isEmpty(changes)) return true;
			const earlier = withoutValues(this.#attempts, this.#entered);
			this.#entered = {};
			this.#addAttempt(changes, earlier);
			this.#touched = {};
			this.#sent = [changes];
			void this.#writeFiles();
			return this.#send(changes, earlier);
		});
	}

	/** Error message for a rejected bio. */
	get bioError(): string {
		return 'bio' in this.#refused ? get(t)('ctx.settings.info.bio_refused') : '';
	}

	async #send(changes: UserChanges, earlier: Attempts): Promise<boolean> {
		const answer = await saveProfile(changes, earlier);
		const parts = partsOf(changes);
		const isUnclear = isPermanentFailure(answer) && parts.length > 1;
		this.#sent = this.#sent.flatMap((one) => (one !== changes ? one : isUnclear ? parts : []));
		// The service has rejected several fields at once: sends each separately, so that the valid ones are
		// saved.
		if (isUnclear) {
			return (await Promise.all(parts.map((part) => this.#send(part, earlier)))).every(Boolean);
		}
		if (answer.error) {
			// Recorded again, because the request has loaded earlier changes of other devices.
			this.#addAttempt(changes, earlier);
			this.#rollback(changes, answer);
		} else this.#attempts = without(this.#attempts, changes);
		await this.#writeFiles();
		return !answer.error;
	}

	#addAttempt(changes: UserChanges, earlier: Attempts): void {
		const attempts = withAttempt(earlier, changes, this.#saved.current);
		this.#attempts = { ...this.#attempts, ...attempts };
	}

	#rollback(changes: UserChanges, answer: ApiResult): void {
		const entries = Object.entries(changes);
		const retried: UserChanges = Object.fromEntries(
			entries.filter(([name]) => RETRIED_FIELDS.includes(name))
		);
		if (isPermanentFailure(answer)) {
			this.#refused = { ...this.#refused, ...without(retried, this.#touched) };
		} else {
			this.#touched = withChanges(canAskAgain() ? retried : changes, this.#touched);
		}
		if ('bio' in this.#refused && 'bio' in changes) showNotice(this.bioError);
		else if (canAskAgain())
			showNotice(`${get(failureText)}. ${get(t)('ctx.settings.info.not_saved')}`);
	}

	/** Loads unsaved changes of an earlier run of the app, once, before their files are overwritten. */
	#readFiles(): Promise<void> {
		const { changes, refused, attempts } = this.#files;
		return (this.#filesRead ??= Promise.all([changes.read(), refused.read(), attempts.read()]).then(
			([unsaved = {}, rejected = {}, earlier = {}]) => {
				this.#attempts = earlier;
				this.#touched = withChanges(unsaved, this.#touched);
				this.#refused = without(rejected, this.#touched);
			}
		));
	}

	async #writeFiles(): Promise<void> {
		const { changes, refused, attempts } = this.#files;
		await this.#readFiles();
		store(changes, [...this.#sent, this.#touched].reduce(withChanges, {}));
		store(refused, this.#refused);
		store(attempts, this.#attempts);
	}
}

/**
 * Whether the user can be told about a failure and repeat the change. Otherwise it is sent again with the
 * next save.
 */
const canAskAgain = () => !document.hidden && navigator.onLine;

const isEmpty = (changes: object) => Object.keys(changes).length === 0;

const store = <T extends object>(file: UserFile<T>, changes: T) =>
	void (isEmpty(changes) ? file.delete() : file.write(changes));

const without = <T extends object>(changes: T, others: object) =>
	Object.fromEntries(Object.entries(changes).filter(([name]) => !(name in others))) as T;

/** Splits changes into one object per field and per setting. */
const partsOf = ({ settings = {}, ...fields }: UserChanges): UserChanges[] => [
	...Object.entries(fields).map(([name, value]) => ({ [name]: value })),
	...Object.entries(settings).map(([name, value]) => ({ settings: { [name]: value } }))
];

export const ownProfile = new OwnProfile();
