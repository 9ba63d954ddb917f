import type { Attachment } from 'svelte/attachments';

const ASK_MS = 500;
/** By then a player has answered, also on a slow connection. */
const PATIENCE_MS = 8000;

/**
 * Tells when a video of a text doesn't load: browsers don't, but a player answers its page. `text` is
 * what holds the videos.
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
	// They load only when they come near the screen.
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
