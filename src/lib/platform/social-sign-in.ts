import { isNative } from './device.ts';

export type SocialProvider = 'google' | 'facebook' | 'apple';

/**
 * Lets the user sign in with an outside provider and answers its proof, or nothing when they give
 * up. Fails on phones as long as no plugin is called here.
 */
export async function askProvider(provider: SocialProvider): Promise<string | undefined> {
	if (isNative()) throw new Error(`There is no plugin for signing in with ${provider}.`);
	const identity = await askInBrowser(provider);
	return identity && `${provider}:${identity}`;
}

/** Stands in for the provider's own dialogue during development: any address is an identity. */
function askInBrowser(provider: SocialProvider): Promise<string | undefined> {
	const dialog = document.createElement('dialog');
	dialog.className =
		'm-auto w-80 rounded-sheet bg-ink p-6 text-on-light shadow-lift backdrop:bg-scrim';
	dialog.innerHTML = `
		<form method="dialog" class="flex flex-col gap-4">
			<h2 class="text-lg capitalize">${provider}</h2>
			<label class="flex flex-col gap-2 text-sm">
				Identità di prova
				<input type="email" required value="ondina@example.com"
					class="h-12 rounded-cover border border-on-light/30 px-3 text-base" />
			</label>
			<div class="flex flex-row-reverse gap-2 font-title font-medium">
				<button value="chosen" class="min-h-11 rounded-full bg-violet-deep px-5 text-ink">Accedi</button>
				<button formnovalidate class="min-h-11 px-4">Annulla</button>
			</div>
		</form>`;
	// The popups below listen for keys on the window.
	dialog.addEventListener('keydown', (event) => event.stopPropagation());
	document.body.append(dialog);
	dialog.showModal();
	const leave = () => dialog.close();
	addEventListener('popstate', leave);
	return new Promise((resolve) => {
		dialog.addEventListener('close', () => {
			removeEventListener('popstate', leave);
			dialog.remove();
			resolve(dialog.returnValue ? dialog.querySelector('input')!.value : undefined);
		});
	});
}
