/** The signed-in user's profile as they have changed it, whether or not the service has it yet. */
import { fromStore, get } from 'svelte/store';
import type { ApiResult } from '../api/request.ts';
import { saveProfile, withChanges, type UserChanges } from '../api/users.ts';
import { t } from '../i18n/i18n.ts';
import { showGenericError, showNotice } from '../notice.ts';
import { logged, user } from '../stores.ts';
import { enqueue } from './task-queue.ts';
import { isPermanentFailure, UserFile } from './user-files.ts';

/** They took a while to write or choose, and stay when they can't be saved; a switch is soon set again. */
const KEPT = ['bio', 'favoriteSeries', 'favoriteCharacters'];

class OwnProfile {
	readonly #saved = fromStore(user);
	#sent = $state.raw<UserChanges[]>([]);
	#touched = $state.raw<UserChanges>({});
	/** The service won't have it as it is: its form shows it, and no save carries it along. */
	#refused = $state.raw<UserChanges>({});
	readonly #waiting = {
		changes: new UserFile<UserChanges>('profile', 'changes'),
		refused: new UserFile<UserChanges>('profile', 'refused')
	};
	#recalled?: Promise<void>;

	/** With what is on its way. */
	readonly current = $derived(this.#sent.reduce(withChanges, this.#saved.current as UserChanges));
	/** As a form shows it: with what was touched there, too. */
	readonly shown = $derived([this.#refused, this.#touched].reduce(withChanges, this.current));
	readonly settings = $derived(this.shown.settings ?? {});

	/** Goes to the service with the next `save`. */
	change(changes: UserChanges): void {
		this.#touched = withChanges(this.#touched, changes);
		this.#refused = without(this.#refused, changes);
		void this.#keep();
	}

	/**
	 * Saves what was touched, also in an earlier run of the app that had no time to, and tells whether
	 * the service has it. What is touched meanwhile waits for the answer: it lies over whatever failed.
	 */
	save(): Promise<boolean> {
		return enqueue('own profile', async () => {
			if (!get(logged)) return false;
			await this.#recall();
			const changes = this.#touched;
			if (isEmpty(changes)) return true;
			this.#touched = {};
			this.#sent = [changes];
			return this.#send(changes);
		});
	}

	/** What is wrong with the bio as its field shows it. */
	get bioError(): string {
		return 'bio' in this.#refused ? get(t)('ctx.settings.info.bio_refused') : '';
	}

	async #send(changes: UserChanges): Promise<boolean> {
		const answer = await saveProfile(changes);
		const parts = partsOf(changes);
		const isUnclear = isPermanentFailure(answer) && parts.length > 1;
		this.#sent = this.#sent.flatMap((one) => (one !== changes ? one : isUnclear ? parts : []));
		// Whichever was refused must not keep the others from being saved.
		if (isUnclear) {
			return (await Promise.all(parts.map((part) => this.#send(part)))).every(Boolean);
		}
		if (answer.error) this.#takeBack(changes, answer);
		await this.#keep();
		return !answer.error;
	}

	#takeBack(changes: UserChanges, answer: ApiResult): void {
		const entries = Object.entries(changes);
		const kept: UserChanges = Object.fromEntries(entries.filter(([name]) => KEPT.includes(name)));
		if (isPermanentFailure(answer)) {
			this.#refused = { ...this.#refused, ...without(kept, this.#touched) };
		} else {
			this.#touched = withChanges(canAskAgain() ? kept : changes, this.#touched);
		}
		if ('bio' in this.#refused && 'bio' in changes) showNotice(this.bioError);
		else if (canAskAgain()) showGenericError();
	}

	/** Finds what is on the device, once, before anything takes its place there. */
	#recall(): Promise<void> {
		const { changes, refused } = this.#waiting;
		return (this.#recalled ??= Promise.all([changes.read(), refused.read()]).then(
			([unsaved = {}, rejected = {}]) => {
				this.#touched = withChanges(unsaved, this.#touched);
				this.#refused = without(rejected, this.#touched);
			}
		));
	}

	async #keep(): Promise<void> {
		const { changes, refused } = this.#waiting;
		await this.#recall();
		store(changes, [...this.#sent, this.#touched].reduce(withChanges, {}));
		store(refused, this.#refused);
	}
}

/** Else, with nobody there or no network, all of it goes out with the next save. */
const canAskAgain = () => !document.hidden && navigator.onLine;

const isEmpty = (changes: UserChanges) => Object.keys(changes).length === 0;

const store = (file: UserFile<UserChanges>, changes: UserChanges) =>
	void (isEmpty(changes) ? file.delete() : file.write(changes));

const without = (changes: UserChanges, others: UserChanges): UserChanges =>
	Object.fromEntries(Object.entries(changes).filter(([name]) => !(name in others)));

/** Each field, and each setting, by itself. */
const partsOf = ({ settings = {}, ...fields }: UserChanges): UserChanges[] => [
	...Object.entries(fields).map(([name, value]) => ({ [name]: value })),
	...Object.entries(settings).map(([name, value]) => ({ settings: { [name]: value } }))
];

export const ownProfile = new OwnProfile();
