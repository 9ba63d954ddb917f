/** ProseMirror schemas of posts and reviews. Any other markup is converted or removed. */
import { Schema, type MarkSpec, type NodeSpec } from 'prosemirror-model';
import { company } from '#lib/core/company.ts';
import { parseUrl } from '#lib/core/helpers.ts';
import { playerAddress } from '#lib/comics/talk/post-html.ts';
import { isTypedAddress } from './links.ts';

/** Links copied from a displayed message contain the app's own origin instead of the web site's. */
const linkTarget = (link: Element) =>
	parseUrl(
		link.getAttribute('href')!.replace(`${location.origin}/`, `${company.site}/`),
		company.site
	);

const profileUrl = (username: string) => `${company.site}/profile/@${username}`;

const nodes = {
	doc: { content: 'block+' },
	paragraph: {
		group: 'block',
		content: 'inline*',
		parseDOM: [{ tag: 'p' }],
		toDOM: () => ['p', 0]
	},
	text: { group: 'inline' }
} satisfies Record<string, NodeSpec>;

const heading: NodeSpec = {
	group: 'block',
	content: 'inline*',
	attrs: { level: { default: 1 } },
	parseDOM: [1, 2, 3].map((level) => ({ tag: `h${level}`, attrs: { level } })),
	toDOM: ({ attrs }) => [`h${attrs.level}`, 0]
};

const inPosts = {
	ordered_list: {
		group: 'block',
		content: 'list_item+',
		parseDOM: [{ tag: 'ol' }],
		toDOM: () => ['ol', 0]
	},
	bullet_list: {
		group: 'block',
		content: 'list_item+',
		parseDOM: [{ tag: 'ul' }],
		toDOM: () => ['ul', 0]
	},
	list_item: {
		content: 'paragraph block*',
		defining: true,
		parseDOM: [{ tag: 'li' }],
		toDOM: () => ['li', 0]
	},
	video: {
		group: 'block',
		atom: true,
		attrs: { src: {} },
		parseDOM: [
			{
				tag: 'iframe[src]',
				getAttrs: (frame) => {
					const src = playerAddress(frame.getAttribute('src'));
					return src ? { src } : false;
				}
			}
		],
		toDOM: ({ attrs }) => ['iframe', { src: attrs.src, allowfullscreen: '' }]
	},
	mention: {
		group: 'inline',
		inline: true,
		atom: true,
		attrs: { username: {} },
		parseDOM: [
			{
				tag: 'a[href]',
				priority: 60,
				getAttrs: (link) => {
					const [, username] = /^@([\w.-]+)$/.exec(link.textContent) ?? [];
					const isMention = username && linkTarget(link)?.href === profileUrl(username);
					return isMention ? { username } : false;
				}
			}
		],
		toDOM: ({ attrs: { username } }) => [
			'a',
			{ class: 'mention', href: profileUrl(username) },
			`@${username}`
		],
		leafText: ({ attrs }) => `@${attrs.username}`
	}
} satisfies Record<string, NodeSpec>;

const marks = {
	strong: {
		parseDOM: [
			{ tag: 'strong' },
			// Online office programs wrap all copied content in `<b style="font-weight:normal">`, which isn't
			// bold.
			{ tag: 'b', getAttrs: (b) => b.style.fontWeight !== 'normal' && null },
			{ style: 'font-weight', getAttrs: (weight) => /^(bold|[6-9]00)$/.test(weight) && null }
		],
		toDOM: () => ['strong', 0]
	},
	em: {
		parseDOM: [{ tag: 'em' }, { tag: 'i' }, { style: 'font-style=italic' }],
		toDOM: () => ['em', 0]
	},
	underline: {
		parseDOM: [{ tag: 'u' }, { style: 'text-decoration-line=underline' }],
		toDOM: () => ['u', 0]
	}
} satisfies Record<string, MarkSpec>;

const link: MarkSpec = {
	attrs: { href: {} },
	inclusive: false,
	parseDOM: [
		{
			tag: 'a[href]',
			getAttrs: (link) => {
				const url = linkTarget(link);
				if (!url || !/^(https?|tel):/.test(url.protocol)) return false;
				// Omits links that `addLinks` can create again from the text, so that they are updated when the
				// text is edited.
				return isTypedAddress(link.textContent, url) ? false : { href: url.href };
			}
		}
	],
	toDOM: ({ attrs }) => ['a', { href: attrs.href }, 0]
};

/** Reviews support neither links nor lists nor videos. */
export const reviewSchema: Schema = new Schema({ nodes: { ...nodes, heading }, marks });
export const postSchema: Schema = new Schema({
	nodes: { ...nodes, ...inPosts },
	marks: { ...marks, link }
});
