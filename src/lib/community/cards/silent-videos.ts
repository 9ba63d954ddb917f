import type { Attachment } from 'svelte/attachments';

const ASK_MS = 500;
/** Time in ms within which a video player must respond, also on slow connections. */
const PATIENCE_MS = 8000;

/**
 * Attachment that detects embedded videos that can't be loaded: an iframe has no error event, but a
 * loaded player responds to messages. `_text` makes the attachment run again when the text changes.
 */
export const noticeSilentVideos =
	(_text: string | undefined, onSilent: () => void): Attachment =>
	(post) => {
		const stops = [...post.querySelectorAll('iframe')].map((player) => watch(player, onSilent));
		return () => stops.forEach((stop) => stop());
	};

function watch(player: HTMLIFrameElement, onSilent: () => void): () => void {
	const end = new AbortController();
	const { signal } = end;
	// The players have `loading="lazy"`, so observation starts when they come near the viewport.
	const begin = () => {
		const question = JSON.stringify({ event: 'listening' });
		const asking = setInterval(() => player.contentWindow?.postMessage(question, '*'), ASK_MS);
		const giveUp = setTimeout(() => {
			end.abort();
			onSilent();
		}, PATIENCE_MS);
		signal.addEventListener('abort', () => {
			clearInterval(asking);
			clearTimeout(giveUp);
		});
	};
	player.addEventListener('load', begin, { signal, once: true });
	addEventListener(
		'message',
		({ source }) => {
			if (source === player.contentWindow) end.abort();
		},
		{ signal }
	);
	return () => end.abort();
}
