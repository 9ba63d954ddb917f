import { act, isRunning } from '#lib/core/saving/act.svelte.ts';
import { saveProfile, withChanges, type UserChanges } from '#lib/core/api/users.ts';
import { ownProfile } from '#lib/core/saving/own-profile.svelte.ts';

const ACTION = 'save profile';

/** What is touched here counts once the button saves it; all else is shown as it is now. */
export class ProfileForm {
	#touched = $state.raw<UserChanges>({});
	readonly shown = $derived(withChanges(ownProfile.shown, this.#touched));
	readonly settings = $derived(this.shown.settings ?? {});

	get saving(): boolean {
		return isRunning(ACTION);
	}

	change(changes: UserChanges): void {
		this.#touched = withChanges(this.#touched, changes);
	}

	save = async (): Promise<void> => {
		const sent = this.#touched;
		if (Object.keys(sent).length === 0) return;
		const saved = await act(ACTION, { save: () => saveProfile(sent) });
		if (saved && this.#touched === sent) this.#touched = {};
	};
}
