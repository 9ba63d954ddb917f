/**
 * Checks that rows ignore a scroll event that arrives after their removal, when the user leaves the page
 * during a scroll animation.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-svelte';
import '../../app.css';
import BannerCarouselRow from '#lib/catalog/rows/BannerCarouselRow.svelte';
import type { Carousel } from '#lib/core/records.ts';
import CoverFlow from '#lib/serie/volumes/gallery/CoverFlow.svelte';
import InviteFriendTutorial from '#lib/season-pass/challenges/info/InviteFriendTutorial.svelte';
import OnboardingPage from '#lib/welcome/onboarding/OnboardingPage.svelte';

const banner = { image: '', link: '/menu' };
const ROWS = {
	banners: () =>
		render(BannerCarouselRow, {
			data: { banners: [banner, banner, banner] } as unknown as Carousel,
			row: 0,
			name: 'home',
			series: []
		}),
	'volume covers': () =>
		render(CoverFlow, { images: ['a', 'b', 'c'], position: 0, onPosition: () => {} }),
	'tutorial slides': () => render(InviteFriendTutorial),
	'onboarding slides': () => render(OnboardingPage)
};

test.each(Object.entries(ROWS))('ignores a scroll event after removal: %s', async (_, show) => {
	const failures: string[] = [];
	const note = (event: ErrorEvent) => {
		event.preventDefault();
		failures.push(event.message);
	};
	addEventListener('error', note);
	const { container, unmount } = await show();
	await new Promise((resolve) => setTimeout(resolve, 100));
	const row = container.querySelector('.scroll-row')!;
	row.scrollTo({ left: row.scrollWidth, behavior: 'instant' });
	expect(row.scrollLeft).toBeGreaterThan(0);
	await unmount();
	await new Promise((resolve) => setTimeout(resolve, 200));
	removeEventListener('error', note);
	expect(failures).toEqual([]);
});
