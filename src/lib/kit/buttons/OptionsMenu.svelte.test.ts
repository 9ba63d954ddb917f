import { page } from '$app/state';
import { beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { closePopup } from '#lib/core/history/history.ts';
import OptionsMenu from './OptionsMenu.svelte';
import '../../../app.css';

vi.mock('$app/navigation', () => ({ onNavigate: () => {} }));
vi.mock('$app/state', () => {
	const page = $state({ state: {} });
	return { page };
});
vi.mock('#lib/core/history/history.ts', () => {
	let closing = Promise.resolve();
	return {
		openPopup: async (key: string, value: string) => {
			page.state = { [key]: value };
		},
		closePopup: vi.fn(() => {
			const stepBack = () => void (page.state = {});
			return (closing = new Promise((resolve) => setTimeout(resolve, 20)).then(stepBack));
		}),
		historySettled: () => closing,
		isPageHidden: () => false,
		isReturning: () => false
	};
});

const options = [
	{ name: 'share', title: 'Condividi', link: '/serie/luna' },
	{ name: 'delete', title: 'Elimina', disabled: true }
];
const rows = () => [...document.querySelectorAll<HTMLButtonElement>('[role=dialog] li button')];
const opened = () => vi.waitFor(() => expect(rows()).toHaveLength(2));
const closed = () => vi.waitFor(() => expect(rows()).toHaveLength(0));

beforeEach(() => {
	page.state = {};
	vi.clearAllMocks();
});

async function setUp(props = {}) {
	const onOptionFullClicked = vi.fn();
	const screen = await render(OptionsMenu, { options, onOptionFullClicked, ...props });
	const trigger = screen.container.querySelector('button')!;
	return { trigger, onOptionFullClicked, leave: () => screen.unmount() };
}

test('stays open after a choice until the callback opens another popup', async () => {
	const { trigger, onOptionFullClicked } = await setUp();
	trigger.click();
	await opened();
	rows()[0]!.click();
	await vi.waitFor(() => expect(onOptionFullClicked).toHaveBeenCalledWith({ option: options[0] }));
	expect(rows()).toHaveLength(2);
	page.state = { showPopupLibraryStats: true };
	await closed();
	expect(closePopup).not.toHaveBeenCalled();
});

test('with backOnOptionClick, leaves the history entry before the callback; also when closed without a choice', async () => {
	const { trigger, onOptionFullClicked } = await setUp({ backOnOptionClick: true });
	onOptionFullClicked.mockImplementation(() => expect(page.state).toEqual({}));
	trigger.click();
	await opened();
	rows()[1]!.click();
	rows()[0]!.click();
	await closed();
	await vi.waitFor(() => expect(onOptionFullClicked).toHaveBeenCalledTimes(1));
	expect(closePopup).toHaveBeenCalledTimes(1);

	trigger.click();
	await opened();
	dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
	await closed();
	await vi.waitFor(() => expect(page.state).toEqual({}));
	expect(closePopup).toHaveBeenCalledTimes(2);
	expect(onOptionFullClicked).toHaveBeenCalledTimes(1);
});

test('going back closes the menu, and each menu opens only its own list', async () => {
	const { trigger } = await setUp();
	await setUp();
	trigger.click();
	await opened();
	page.state = {};
	await closed();
	expect(closePopup).not.toHaveBeenCalled();
});

test('is still open when the user returns to the page', async () => {
	const { trigger, leave } = await setUp();
	trigger.click();
	await opened();
	await leave();
	await closed();
	await setUp();
	await opened();
});
