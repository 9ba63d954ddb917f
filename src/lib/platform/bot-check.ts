const SCRIPT = 'https://www.google.com/recaptcha/api.js?render=explicit';

interface Widget {
	siteKey: string;
	onToken: (token: string) => void;
	onExpired: () => void;
}

interface Provider {
	ready(run: () => void): void;
	render(container: HTMLElement, parameters: Record<string, unknown>): number;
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

/** Renders the captcha into an element and returns a function that resets it. */
export async function renderBotCheck(container: HTMLElement, widget: Widget): Promise<() => void> {
	if (widget.siteKey.startsWith('stand-in')) return renderCheckbox(container, widget);
	const provider = await (loading ??= loadProvider());
	const id = provider.render(container, {
		sitekey: widget.siteKey,
		theme: 'dark',
		callback: widget.onToken,
		'expired-callback': widget.onExpired
	});
	return () => provider.reset(id);
}

/** Plain checkbox instead of the captcha, for development without a real site key. */
function renderCheckbox(container: HTMLElement, { onToken, onExpired }: Widget): () => void {
	container.innerHTML = `
		<label class="flex min-h-18 w-75 items-center gap-3 rounded-cover bg-veil-strong px-4">
			<input type="checkbox" class="size-6" /> Non sono un robot
		</label>`;
	const box = container.querySelector('input')!;
	box.onchange = () => (box.checked ? onToken('stand-in') : onExpired());
	return () => (box.checked = false);
}
