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
	const events: string[] = [];
	const screen = await render(FilterSheet, {
		isOpen: true,
		title: 'Filtri',
		action: 'Mostra 12 risultati',
		children: createRawSnippet(() => ({ render: () => '<p>Generi</p>' })),
		onReset: () => events.push('reset'),
		onApply: () => events.push('apply'),
		onDismiss: () => events.push('dismiss')
	});
	await expect.element(page.getByRole('dialog', { name: 'Filtri' })).toBeVisible();
	return { events, screen };
}

test('calls onApply before onDismiss, and stays open after a reset', async () => {
	const { events } = await openSheet(390);
	await userEvent.click(page.getByRole('button', { name: 'Ripristina' }));
	await userEvent.click(page.getByRole('button', { name: 'Mostra 12 risultati' }));
	await expect.poll(() => events).toEqual(['reset', 'apply', 'dismiss']);
});

test('on wide screens the results stay visible, and a tap on them only closes the filters', async () => {
	const opened = vi.fn();
	const result = document.createElement('button');
	result.textContent = 'Capitan Ritardo';
	result.onclick = opened;
	document.body.append(result);
	const { events } = await openSheet(1024);
	const backdrop = document.querySelector('.popup-backdrop')!;
	expect(getComputedStyle(backdrop)).toMatchObject({
		backgroundColor: 'rgba(0, 0, 0, 0)',
		backdropFilter: 'none'
	});
	await userEvent.click(backdrop, { position: { x: 20, y: 20 } });
	await expect.poll(() => events).toEqual(['dismiss']);
	expect(opened).not.toHaveBeenCalled();
	result.remove();
});

test('a tap close to the remove button of a chip removes the filter', async () => {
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
