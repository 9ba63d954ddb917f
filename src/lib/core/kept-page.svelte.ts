import { navigating, page } from '$app/state';
import { whenUserLeaves } from './belongings.ts';

interface Kept {
	state: unknown;
	end: () => void;
}

/** What pages were last shown with, by their path, like the places where they were left. */
const pages: Record<string, Kept> = {};

function forget(path: string): void {
	pages[path]?.end();
	delete pages[path];
}
whenUserLeaves(() => Object.keys(pages).forEach(forget));

/**
 * The state of a page: a new one for each visit, and the same again for whoever comes back to it.
 * Its effects and derived values live on meanwhile. Call it while the page's component starts.
 */
export function keepPage<State>(create: () => State): State {
	const { pathname } = page.url;
	const isVisit = navigating.type !== null && navigating.type !== 'popstate';
	if (isVisit) forget(pathname);
	let kept = pages[pathname];
	if (!kept) {
		let state: State;
		const end = $effect.root(() => {
			state = create();
		});
		kept = { state: state!, end };
		pages[pathname] = kept;
	}
	return kept.state as State;
}
