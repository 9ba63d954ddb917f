import { expect, test, vi } from 'vitest';
import { recordSession } from './session-recording.ts';

const SECRET = 'segreto';

test('a session recording contains no text, image or URL of a user', async () => {
	const call = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response());
	history.replaceState(null, '', `/profile/@${SECRET}?token=${SECRET}`);
	document.body.innerHTML = `
		<main class="quiet">
			<p>${SECRET}</p>
			<input value="${SECRET}" placeholder="${SECRET}" />
			<textarea data-replicated-value="${SECRET}">${SECRET}</textarea>
			<button aria-label="Scrivi a ${SECRET}">${SECRET}</button>
			<a href="/profile/@${SECRET}">di più</a>
			<a href="mailto:${SECRET}@example.com">scrivi</a>
			<img src="https://content.example/${SECRET}.webp" alt="${SECRET}" />
			<div style="background-image: url(https://content.example/${SECRET}.webp)"></div>
		</main>`;
	await recordSession({ url: 'https://records.example', key: 'project' });

	const input = document.querySelector('input')!;
	input.value = `${SECRET} nuovo`;
	input.dispatchEvent(new Event('input', { bubbles: true }));
	document.querySelector('p')!.textContent = `${SECRET} dopo`;
	document.querySelector('a')!.setAttribute('href', `/serie/${SECRET}`);
	document
		.querySelector('main')!
		.insertAdjacentHTML('beforeend', `<b title="${SECRET}">${SECRET}</b>`);
	await new Promise(requestAnimationFrame);
	dispatchEvent(new Event('visibilitychange'));

	await expect.poll(() => call.mock.calls.length).toBeGreaterThan(0);
	const sent = call.mock.calls.map(([, options]) => String(options?.body)).join('\n');
	expect(sent).toContain('"key":"project"');
	expect(sent).toContain('"class":"quiet"');
	expect(sent).toContain('/profile"');
	// "segreto nuovo", masked: the recording includes input events.
	expect(sent).toContain('******* *****');
	expect(sent).not.toContain(SECRET);
});
