import { expect, test, vi } from 'vitest';
import { ToastQueue } from './toast-queue.svelte.ts';

test('displays toasts one after the other', () => {
	vi.useFakeTimers();
	const toasts = new ToastQueue();
	toasts.add({ message: '' });
	toasts.add({ message: 'a', duration: 'long' });
	toasts.add({ message: 'b' });
	vi.advanceTimersByTime(6999);
	expect([toasts.current.message, toasts.visible]).toEqual(['a', true]);
	vi.advanceTimersByTime(1);
	// A toast added during the fade-out is queued, too.
	toasts.add({ message: 'c', duration: 'medium' });
	expect([toasts.current.message, toasts.visible]).toEqual(['a', false]);
	toasts.next();
	expect([toasts.current.message, toasts.visible]).toEqual(['b', true]);
	vi.advanceTimersByTime(3000);
	toasts.next();
	vi.advanceTimersByTime(5000);
	expect([toasts.current.message, toasts.visible]).toEqual(['c', false]);
	toasts.next();
	expect(toasts.visible).toBe(false);
	vi.useRealTimers();
});

test('toasts for user actions come before challenges', () => {
	const toasts = new ToastQueue();
	for (const message of ['a', 'b', 'c']) toasts.add({ message, type: 'achievement_unlocked' });
	toasts.add({ message: 'saved' });
	const shown = [1, 2, 3, 4].map(() => [toasts.current.message, toasts.next()][0]);
	expect(shown).toEqual(['a', 'saved', 'b', 'c']);
});

test('postpones challenge toasts while a popup is open', () => {
	vi.useFakeTimers();
	const toasts = new ToastQueue();
	const shown = () => toasts.visible && toasts.current.message;
	const cover = (covered: boolean) => {
		toasts.cover(covered);
		if (!toasts.visible) toasts.next();
	};
	cover(true);
	toasts.add({ message: 'passed', type: 'achievement_unlocked', duration: 'long' });
	expect(shown()).toBe(false);
	cover(false);
	expect(shown()).toBe('passed');
	// Too short to read the toast, which is therefore displayed again later.
	vi.advanceTimersByTime(500);
	cover(true);
	toasts.add({ message: 'claimed' });
	expect(shown()).toBe('claimed');
	vi.advanceTimersByTime(3000);
	cover(false);
	expect(shown()).toBe('passed');
	vi.advanceTimersByTime(3000);
	cover(true);
	cover(false);
	expect(shown()).toBe(false);

	// The user has tapped the toast, which opens a popup.
	toasts.add({ message: 'passed', type: 'achievement_unlocked' });
	expect(shown()).toBe('passed');
	toasts.hide();
	cover(true);
	cover(false);
	expect(shown()).toBe(false);
	vi.useRealTimers();
});
