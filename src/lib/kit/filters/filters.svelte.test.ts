import { createRawSnippet } from 'svelte';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { page, userEvent } from 'vitest/browser';
import FilterChip from './FilterChip.svelte';
import FilterSheet from './FilterSheet.svelte';
import '../../../app.css';

vi.mock('$app/navigation', () => ({ onNavigate: () => {} }));

async function openSheet(width: number) {
	await page.viewport(width, 700);
	const heard: string[] = [];
	const screen = await render(FilterSheet, {
		isOpen: true,
		title: 'Filtri',
		action: 'Mostra 12 risultati',
		children: createRawSnippet(() => ({ render: () => '<p>Generi</p>' })),
		onReset: () => heard.push('reset'),
		onApply: () => heard.push('apply'),
		onDismiss: () => heard.push('dismiss')
	});
	await expect.element(page.getByRole('dialog', { name: 'Filtri' })).toBeVisible();
	return { heard, screen };
}

test('a choice is applied before the sheet tells of its closing, and a reset leaves it open', async () => {
	const { heard } = await openSheet(390);
	await userEvent.click(page.getByRole('button', { name: 'Ripristina' }));
	await userEvent.click(page.getByRole('button', { name: 'Mostra 12 risultati' }));
	await expect.poll(() => heard).toEqual(['reset', 'apply', 'dismiss']);
});

test('beside the window on wide screens results stay in view, and a tap there only closes', async () => {
	const opened = vi.fn();
	const result = document.createElement('button');
	result.textContent = 'Capitan Ritardo';
	result.onclick = opened;
	document.body.append(result);
	const { heard } = await openSheet(1024);
	const backdrop = document.querySelector('.popup-backdrop')!;
	expect(getComputedStyle(backdrop)).toMatchObject({
		backgroundColor: 'rgba(0, 0, 0, 0)',
		backdropFilter: 'none'
	});
	await userEvent.click(backdrop, { position: { x: 20, y: 20 } });
	await expect.poll(() => heard).toEqual(['dismiss']);
	expect(opened).not.toHaveBeenCalled();
	result.remove();
});

test('a thumb that misses the cross of a chip still removes its filter', async () => {
	const onRemove = vi.fn();
	const screen = await render(FilterChip, { title: 'Horror', operation: 'remove', onRemove });
	screen.container.style.padding = '20px';
	const cross = screen.getByRole('button', { name: 'Rimuovi Horror' }).element();
	const { left, top, width, height } = cross.getBoundingClientRect();
	const [x, y] = [left + width / 2, top + height / 2];
	for (const [dx, dy] of [
		[-20, 0],
		[0, -20],
		[0, 20]
	]) {
		(document.elementFromPoint(x + dx!, y + dy!) as HTMLElement | null)?.click();
	}
	expect(onRemove).toHaveBeenCalledTimes(3);
	expect(screen.container.textContent).toContain('Senza');
});
