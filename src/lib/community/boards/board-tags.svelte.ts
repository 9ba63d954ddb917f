import { getThreadTags } from '#lib/core/api/community.ts';
import type { ThreadTag } from '#lib/core/records.ts';

let list = $state.raw<readonly ThreadTag[]>([]);
let loading = $state(false);

async function load(): Promise<void> {
	if (loading || list.length > 0) return;
	loading = true;
	list = await getThreadTags();
	loading = false;
}

/** Returns the tags for posts, which are the same on all boards. They are loaded on first use. */
export function boardTags() {
	void load();
	return {
		get list() {
			return list;
		},
		get loading() {
			return loading;
		},
		load
	};
}
