import { onMount } from 'svelte';
import { fromStore } from 'svelte/store';
import { saveProfile, type UserChanges } from '#lib/core/api/users.ts';
import { whenUserLeaves } from '#lib/core/belongings.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { user } from '#lib/core/stores.ts';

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

	readonly shown = $derived(
		[...this.#sent, this.#chosen ?? {}].reduce(lay, this.#saved.current as UserChanges)
	);
	readonly settings = $derived(this.shown.settings ?? {});

	/** Goes to the service with the next `save`. */
	change(changes: UserChanges): void {
		this.#chosen = lay(this.#chosen ?? {}, changes);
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
		if (!error) return;
		showGenericError();
		// A setting is chosen again in a moment; what was written stays, and goes with the next save.
		if (changes.bio !== undefined) this.#chosen = lay({ bio: changes.bio }, this.#chosen ?? {});
	}

	forget(): void {
		this.#sent = [];
		this.#chosen = undefined;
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
