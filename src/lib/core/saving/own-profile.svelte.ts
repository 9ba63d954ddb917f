/** The signed-in user's profile as they have changed it, whether or not the service has it yet. */
import { fromStore, get } from 'svelte/store';
import type { ApiResult } from '../api/request.ts';
import { saveProfile, withChanges, type UserChanges } from '../api/users.ts';
import { t } from '../i18n/i18n.ts';
import { showGenericError, showNotice } from '../notice.ts';
import { logged, user } from '../stores.ts';
import { withAttempt, type Attempts } from './profile-attempts.ts';
import { inTurn } from './turns.ts';
import { isRefusal, Waiting } from './waiting.ts';

/** They took a while to write or choose, and stay when they can't be saved; a switch is soon set again. */
const KEPT = ['bio', 'favoriteSeries', 'favoriteCharacters'];

class OwnProfile {
	readonly #saved = fromStore(user);
	#sent = $state.raw<UserChanges[]>([]);
	#touched = $state.raw<UserChanges>({});
	/** The service won't have it as it is: its form shows it, and no save carries it along. */
	#refused = $state.raw<UserChanges>({});
	#attempts: Attempts = {};
	readonly #waiting = {
		changes: new Waiting<UserChanges>('profile', 'changes'),
		refused: new Waiting<UserChanges>('profile', 'refused'),
		attempts: new Waiting<Attempts>('profile', 'attempts')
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
		return inTurn('own profile', async () => {
			if (!get(logged)) return false;
			await this.#recall();
			const changes = this.#touched;
			if (isEmpty(changes)) return true;
			const earlier = this.#attempts;
			this.#attempts = withAttempt(earlier, changes, this.#saved.current);
			this.#touched = {};
			this.#sent = [changes];
			void this.#keep();
			return this.#send(changes, earlier);
		});
	}

	/** What is wrong with the bio as its field shows it. */
	get bioError(): string {
		return 'bio' in this.#refused ? get(t)('ctx.settings.info.bio_refused') : '';
	}

	async #send(changes: UserChanges, earlier: Attempts): Promise<boolean> {
		const answer = await saveProfile(changes, earlier);
		const parts = partsOf(changes);
		const isUnclear = isRefusal(answer) && parts.length > 1;
		this.#sent = this.#sent.flatMap((one) => (one !== changes ? one : isUnclear ? parts : []));
		// Whichever was refused must not keep the others from being saved.
		if (isUnclear) {
			return (await Promise.all(parts.map((part) => this.#send(part, earlier)))).every(Boolean);
		}
		if (answer.error) this.#takeBack(changes, answer);
		else this.#attempts = without(this.#attempts, changes);
		await this.#keep();
		return !answer.error;
	}

	#takeBack(changes: UserChanges, answer: ApiResult): void {
		const entries = Object.entries(changes);
		const kept: UserChanges = Object.fromEntries(entries.filter(([name]) => KEPT.includes(name)));
		if (isRefusal(answer)) {
			this.#refused = { ...this.#refused, ...without(kept, this.#touched) };
		} else {
			this.#touched = withChanges(canAskAgain() ? kept : changes, this.#touched);
		}
		if ('bio' in this.#refused && 'bio' in changes) showNotice(this.bioError);
		else if (canAskAgain()) showGenericError();
	}

	/** Finds what is on the device, once, before anything takes its place there. */
	#recall(): Promise<void> {
		const { changes, refused, attempts } = this.#waiting;
		return (this.#recalled ??= Promise.all([changes.read(), refused.read(), attempts.read()]).then(
			([unsaved = {}, rejected = {}, earlier = {}]) => {
				this.#attempts = earlier;
				this.#touched = withChanges(unsaved, this.#touched);
				this.#refused = without(rejected, this.#touched);
			}
		));
	}

	async #keep(): Promise<void> {
		const { changes, refused, attempts } = this.#waiting;
		await this.#recall();
		store(changes, [...this.#sent, this.#touched].reduce(withChanges, {}));
		store(refused, this.#refused);
		store(attempts, this.#attempts);
	}
}

/** Else, with nobody there or no network, all of it goes out with the next save. */
const canAskAgain = () => !document.hidden && navigator.onLine;

const isEmpty = (changes: object) => Object.keys(changes).length === 0;

const store = <T extends object>(file: Waiting<T>, changes: T) =>
	void (isEmpty(changes) ? file.forget() : file.keep(changes));

const without = <T extends object>(changes: T, others: object) =>
	Object.fromEntries(Object.entries(changes).filter(([name]) => !(name in others))) as T;

/** Each field, and each setting, by itself. */
const partsOf = ({ settings = {}, ...fields }: UserChanges): UserChanges[] => [
	...Object.entries(fields).map(([name, value]) => ({ [name]: value })),
	...Object.entries(settings).map(([name, value]) => ({ settings: { [name]: value } }))
];

export const ownProfile = new OwnProfile();
