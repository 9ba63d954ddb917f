import { onMount } from 'svelte';
import { fromStore } from 'svelte/store';
import { saveProfile, type UserChanges } from '#lib/core/api/users.ts';
import { untilUserLeaves, whenUserLeaves } from '#lib/core/belongings.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { user } from '#lib/core/stores.ts';
import { Waiting } from '#lib/core/waiting.ts';

const lay = <Profile extends UserChanges>(profile: Profile, changes: UserChanges): Profile => ({
	...profile,
	...changes,
	settings: { ...profile.settings, ...changes.settings }
});

/** The profile as its owner has set it, whether or not the service has it yet. */
class OwnProfile {
	readonly #saved = fromStore(user);
	#sent = $state.raw<UserChanges[]>([]);
	#chosen = $state.raw<UserChanges>();
	/** Holds both: the app may be closed before the service has them. */
	#file?: Waiting<UserChanges>;

	readonly shown = $derived(
		[...this.#sent, this.#chosen ?? {}].reduce(lay, this.#saved.current as UserChanges)
	);
	readonly settings = $derived(this.shown.settings ?? {});

	/** Goes to the service with the next `save`. */
	change(changes: UserChanges): void {
		this.#chosen = lay(this.#chosen ?? {}, changes);
		this.#keep();
	}

	async save(): Promise<void> {
		const changes = this.#chosen;
		if (!changes) return;
		this.#chosen = undefined;
		this.#sent = [...this.#sent, changes];
		const { error } = await saveProfile(changes);
		// Its owner may have left meanwhile.
		if (!this.#sent.includes(changes)) return;
		this.#sent = this.#sent.filter((one) => one !== changes);
		if (error && document.hidden) {
			// Nobody is there to choose again: it goes out with the next save, or the next start.
			this.#chosen = lay(changes, this.#chosen ?? {});
		} else if (error) {
			showGenericError();
			// A setting is chosen again in a moment; what was written stays, and goes with the next save.
			if (changes.bio !== undefined) this.#chosen = lay({ bio: changes.bio }, this.#chosen ?? {});
		}
		this.#keep();
	}

	/** Saves what an earlier run of the app had no time to. */
	async resume(): Promise<void> {
		const left = untilUserLeaves();
		const unsaved = await this.#waiting.read();
		if (!unsaved || left.aborted || this.#chosen || this.#sent.length > 0) return;
		this.change(unsaved);
		await this.save();
	}

	forget(): void {
		this.#sent = [];
		this.#chosen = undefined;
		this.#file = undefined;
	}

	get #waiting() {
		return (this.#file ??= new Waiting('profile', 'changes'));
	}

	#keep() {
		const unsaved = [...this.#sent, ...(this.#chosen ? [this.#chosen] : [])];
		void (unsaved.length > 0
			? this.#waiting.keep(unsaved.reduce(lay, {}))
			: this.#waiting.forget());
	}
}

export const ownProfile = new OwnProfile();
whenUserLeaves(() => ownProfile.forget());

/** For a page without a button to save: its changes go out once it is left, or the app. */
export function saveWhenLeft(): void {
	onMount(() => {
		const save = () => void ownProfile.save();
		const saveHidden = () => document.hidden && save();
		document.addEventListener('visibilitychange', saveHidden);
		return () => {
			document.removeEventListener('visibilitychange', saveHidden);
			save();
		};
	});
}
