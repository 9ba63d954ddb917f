import { withChanges } from '#lib/core/api/users.ts';
import type { UserChanges } from '#lib/core/records.ts';
import { ownProfile } from '#lib/core/saving/own-profile.svelte.ts';

/** Profile settings with a save button. Unchanged fields follow the current profile. */
export class ProfileForm {
	saving = $state(false);
	#touched = $state.raw<UserChanges>({});
	readonly shown = $derived(withChanges(ownProfile.shown, this.#touched));
	readonly settings = $derived(this.shown.settings ?? {});

	change(changes: UserChanges): void {
		this.#touched = withChanges(this.#touched, changes);
	}

	save = async (): Promise<void> => {
		const sent = this.#touched;
		if (this.saving || Object.keys(sent).length === 0) return;
		this.saving = true;
		ownProfile.change(sent);
		const saved = await ownProfile.save();
		this.saving = false;
		if (saved && this.#touched === sent) this.#touched = {};
	};
}
