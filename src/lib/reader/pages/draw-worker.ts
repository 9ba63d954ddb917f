/** Web worker that draws one page at a time on a transferred canvas. */
import { drawPage, emptyCanvas, type PageLook } from './draw-page.ts';
import type { PagePayload } from '#lib/comics/chapters/page-file.ts';

export type DrawMessage =
	| { type: 'draw'; id: number; canvas: OffscreenCanvas; payload: PagePayload; look: PageLook }
	| { type: 'redraw'; look: PageLook }
	| { type: 'release' };

/** `id` identifies the page. `look` is undefined if drawing has failed. */
export interface DrawReply {
	id: number;
	look?: PageLook;
}

let page: Extract<DrawMessage, { type: 'draw' }> | undefined;
let latest: DrawMessage;

addEventListener('message', async ({ data: message }: MessageEvent<DrawMessage>) => {
	latest = message;
	if (message.type !== 'redraw') {
		if (page) emptyCanvas(page.canvas);
		page = message.type === 'draw' ? message : undefined;
	}
	if (!page || message.type === 'release') return;
	const { id, canvas, payload } = page;
	const isCurrent = () => latest === message;
	let reply: DrawReply = { id, look: message.look };
	try {
		await drawPage(canvas, payload, message.look, isCurrent);
	} catch (error) {
		console.error('The page cannot be drawn.', error);
		reply = { id };
	}
	if (isCurrent()) postMessage(reply);
});
