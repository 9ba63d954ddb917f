/**
 * Checks that HTML written by other users can't run scripts or imitate the app, in any component that
 * displays it.
 */
import { afterEach, beforeAll, describe, expect, test } from 'vitest';
import { render } from 'vitest-browser-svelte';
import '../../app.css';
import ReviewCard from '#lib/comics/reviews/ReviewCard.svelte';
import CommentCard from '#lib/community/cards/CommentCard.svelte';
import CommunityItemCard from '#lib/comics/talk/cards/CommunityItemCard.svelte';
import RespondingToQuote from '#lib/community/cards/RespondingToQuote.svelte';
import RichTextEditor from '#lib/community/editor/RichTextEditor.svelte';
import CommentReactionsPopup from '#lib/community/cards/CommentReactionsPopup.svelte';
import ReviewFullPopup from '#lib/community/reviews/ReviewFullPopup.svelte';
import VolumeDiscussionCard from '#lib/community/volumes/VolumeDiscussionCard.svelte';
import { toContribution, toNotification } from '#lib/core/api/shapes.ts';
import { showNotice } from '#lib/core/notice.ts';
import { showToast } from '#lib/core/toast.ts';
import type { Review, SerieComment, Thread } from '#lib/core/records.ts';
import ActivityCard from '#lib/profile/activity/ActivityCard.svelte';
import BoardPostPreview from '#lib/serie/page/previews/BoardPostPreview.svelte';
import NotificationCard from './notifications/NotificationCard.svelte';
import ToastHost from './toasts/ToastHost.svelte';
import { ENTRY } from '#lib/kit/popups/entry.ts';

const HOSTILE = {
	'a script': '<script>window.hacked = 1</script>',
	'event attributes':
		'<img src="x" onerror="window.hacked = 1"><b onclick="window.hacked = 1" onfocus=window.hacked=1 autofocus>a</b>',
	'a javascript: URL': '<a href="javascript:window.hacked=1">a</a>',
	'an obfuscated javascript: URL':
		'<a href=" jAvA&#x09;script&colon;window.hacked=1">a</a><a href="data:text/html,x">a</a>',
	'styles and classes':
		'<p style="position:fixed;inset:0" class="fixed inset-0 z-10 popup-layer">a</p>',
	'a style sheet':
		'<style>*{display:none}</style><link rel="stylesheet" href="https://x.example/a.css">',
	'a form':
		'<form action="https://x.example"><input name="password"><button>Accedi</button></form>',
	frames:
		'<iframe src="https://x.example"></iframe><iframe srcdoc="<script>top.hacked=1</script>"></iframe><object data="x"></object><embed src="x">',
	'broken markup':
		'<p><b><a href="https://x.example"<img src=x onerror=window.hacked=1>a</p></div></div>',
	'nested SVG and MathML':
		'<svg><style><img title="</style><img src=x onerror=window.hacked=1>"></style></svg><math><mi><b>a</math>',
	'links that trigger actions':
		'<a href="//x.example">a</a><a href="/logout">a</a><a href="https:/logout">a</a><a href="https://vorlan.example/logout">a</a><a href="https://vorlan.example//x.example">a</a>',
	'text direction characters': `${String.fromCodePoint(0x202e, 0x2066)}oirartnoc la`,
	'IDs used by the app': '<a id="showSerie" name="body">a</a><p id="app">a</p>',
	'very long text': `<p>${'A'.repeat(100_000)}</p>`
};

const FRAMES = 'https://www.youtube.com/';

const SERIE = { pathName: 'x', title: { it: 'Luna storta' }, coverImage: '' };

/** Post as returned by the service. */
const writing = (text: string) => ({
	_id: 't',
	title: text,
	text,
	user: { _id: 'u', username: text, profileImage: text.slice(0, 999) },
	createdAt: '2026-01-01T00:00:00Z',
	series: SERIE
});

const threadOf = (text: string) =>
	toContribution<Thread>({
		...writing(text),
		...{
			attachments: [{ video: text }, { image: text.slice(0, 999) }],
			tags: [{ _id: 'g', name: text, color: text }],
			totalSubthreads: 0,
			thread: 'other',
			respondsTo: { _id: 'q', username: text, body: text }
		}
	});
const reviewOf = (text: string) => toContribution<Review>({ ...writing(text), ...{ vote: 5 } });
const commentOf = (text: string) => toContribution<SerieComment>(writing(text));

/** Provides the context of a popup that was opened by a history entry. */
const inEntry = <Props>(props: Props) => ({
	props,
	context: new Map([[ENTRY, { entry: {}, taken: false }]])
});

async function inPopup(opened: Promise<unknown>) {
	await opened;
	return { container: [...document.querySelectorAll('[role=dialog]')].at(-1)! };
}

const PLACES = {
	'a post': (text: string) =>
		render(CommentCard, { variant: 'boardThread', comment: threadOf(text) }),
	'a reply': (text: string) => render(CommentCard, { isSubthread: true, comment: threadOf(text) }),
	'a spoiler': (text: string) =>
		render(CommentCard, {
			isSubthread: true,
			comment: threadOf(`<div class="ql-spoiler">${text}</div>`)
		}),
	'a quote': (text: string) => render(RespondingToQuote, { username: text, text }),
	'a review': (text: string) => render(ReviewCard, { review: reviewOf(text) }),
	'the popup of a review': (text: string) =>
		inPopup(render(ReviewFullPopup, inEntry({ review: reviewOf(text) }))),
	'a community card of a review': (text: string) =>
		render(CommunityItemCard, { item: reviewOf(text), showBanner: true }),
	'a community card of a comment': (text: string) =>
		render(CommunityItemCard, { item: commentOf(text) }),
	'the popup of a comment': (text: string) =>
		inPopup(render(CommentReactionsPopup, inEntry({ comment: commentOf(text) }))),
	'the preview of a post': (text: string) =>
		render(BoardPostPreview, {
			post: threadOf(text),
			onCardClicked: () => {},
			onRespondToComment: () => {}
		}),
	'a notification': (text: string) =>
		render(NotificationCard, {
			notification: toNotification({
				_id: 'n',
				title: text,
				text,
				kind: 'mention',
				createdAt: '2026-01-01T00:00:00Z',
				read: false,
				data: { user: { username: text } }
			})
		}),
	'a discussion': (text: string) =>
		render(VolumeDiscussionCard, {
			index: 0,
			discussion: {
				_id: 'd',
				title: text,
				group: { title: text },
				members: [],
				comments: 0,
				updatedAt: '2026-01-01T00:00:00Z'
			}
		}),
	'an activity': (text: string) =>
		render(ActivityCard, {
			activity: {
				_id: 'a',
				action: 'friend',
				content: { entityId: { username: text } },
				createdAt: '2026-01-01T00:00:00Z'
			},
			myProfile: false,
			onclick: () => {}
		}),
	'the editor': (text: string) => render(RichTextEditor, { content: { html: text, text: 'x' } })
};

const isHacked = () => 'hacked' in window;

/** Counts interactive elements, to compare malicious with harmless text. */
const skeletonOf = (root: ParentNode) => ({
	forms: root.querySelectorAll(
		'form, input:not([type=file]), object, embed, link, style, script, svg, math'
	).length,
	buttons: root.querySelectorAll('button').length
});

// The padding of the app's pages.
beforeAll(() => (document.body.style.paddingInline = '16px'));
afterEach(() => expect(isHacked()).toBe(false));

describe.each(Object.entries(PLACES))('%s', (_, show) => {
	test('shows no interactive elements', async () => {
		const open = async (text: string) => (await show(text)).container;
		const innocent = skeletonOf(await open('ciao'));
		for (const [name, text] of Object.entries(HOSTILE)) {
			const shown = await open(text);
			await new Promise((resolve) => setTimeout(resolve, 20));
			expect(skeletonOf(shown), name).toEqual(innocent);
			for (const element of shown.querySelectorAll('*')) {
				const handlers = element.getAttributeNames().filter((attribute) => /^on/.test(attribute));
				expect(handlers, name).toEqual([]);
			}
			for (const link of shown.querySelectorAll<HTMLAnchorElement>('a[href]')) {
				const inApp = link.origin === location.origin;
				expect(link.protocol, name).toMatch(/^(https?|tel):$/);
				if (inApp) expect(link.pathname, name).toMatch(/^\/profile\/@/);
				else if (!link.closest('[contenteditable]')) expect(link.target, name).toBe('_blank');
			}
			for (const frame of shown.querySelectorAll('iframe')) expect(frame.src).toContain(FRAMES);
			expect(shown.querySelectorAll('.popup-layer, .fixed, [id=app], [id=showSerie]')).toHaveLength(
				0
			);
			expect(document.documentElement.scrollWidth, name).toBeLessThanOrEqual(innerWidth);
		}
	});
});

test('notices and toasts escape HTML', async () => {
	const text = HOSTILE['event attributes'];
	await render(ToastHost);
	showToast({ message: text, description: text });
	showNotice(text);
	for (const place of ['.native-toast', '[role=status] > .shadow-lift']) {
		await expect.poll(() => document.querySelector(place)?.textContent).toContain(text);
		expect(document.querySelector(`${place} :is(img, b)`), place).toBeNull();
	}
});
