import { getDigitalWishlist } from '#lib/core/api/users.ts';
import { onChange } from '#lib/core/changes.ts';
import type { CartEntry } from '#lib/core/records.ts';

/** The digital volumes on the user's wishlist, by series. */
export class WishedVolumes {
	/** Nothing until they have arrived. */
	entries = $state.raw<readonly CartEntry[]>();
	failed = $state(false);
	#request = 0;

	/** Asks for them anew, now and after each change, until the returned function is called. */
	follow(): () => void {
		void this.load();
		const stops = (['library', 'purchase'] as const).map((topic) =>
			onChange(topic, () => this.load())
		);
		return () => stops.forEach((stop) => stop());
	}

	async load(): Promise<void> {
		const request = ++this.#request;
		this.failed = false;
		const answer = await getDigitalWishlist();
		if (request !== this.#request) return;
		if (answer.error) this.failed = this.entries === undefined;
		else this.entries = answer.data.page;
	}
}
