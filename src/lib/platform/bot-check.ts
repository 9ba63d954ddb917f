const SCRIPT = 'https://www.google.com/recaptcha/api.js?render=explicit';

interface Widget {
	siteKey: string;
	/** Gets the proof that somebody sits there. */
	onAnswer: (token: string) => void;
	/** The proof no longer counts. */
	onExpired: () => void;
}

interface Provider {
	ready(run: () => void): void;
	render(holder: HTMLElement, parameters: Record<string, unknown>): number;
	reset(widget: number): void;
}

let loading: Promise<Provider> | undefined;

function loadProvider(): Promise<Provider> {
	return new Promise((resolve, reject) => {
		const script = document.createElement('script');
		script.src = SCRIPT;
		script.onload = () => {
			const { grecaptcha } = window as unknown as { grecaptcha: Provider };
			grecaptcha.ready(() => resolve(grecaptcha));
		};
		script.onerror = () => {
			loading = undefined;
			script.remove();
			reject(new Error('The bot check could not be loaded.'));
		};
		document.head.append(script);
	});
}

/** Draws the provider's challenge into an element, and answers how to begin it anew. */
export async function drawBotCheck(holder: HTMLElement, widget: Widget): Promise<() => void> {
	if (widget.siteKey.startsWith('stand-in')) return drawStandIn(holder, widget);
	const provider = await (loading ??= loadProvider());
	const id = provider.render(holder, {
		sitekey: widget.siteKey,
		theme: 'dark',
		callback: widget.onAnswer,
		'expired-callback': widget.onExpired
	});
	return () => provider.reset(id);
}

/** Without a key of the provider's its place is taken by a plain question. */
function drawStandIn(holder: HTMLElement, { onAnswer, onExpired }: Widget): () => void {
	holder.innerHTML = `
		<label class="flex min-h-18 w-75 items-center gap-3 rounded-cover bg-veil-strong px-4">
			<input type="checkbox" class="size-6" /> Non sono un robot
		</label>`;
	const box = holder.querySelector('input')!;
	box.onchange = () => (box.checked ? onAnswer('stand-in') : onExpired());
	return () => (box.checked = false);
}
