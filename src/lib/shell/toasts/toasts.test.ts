import { expect, test, vi } from 'vitest';
import { ToastQueue } from './toast-queue.svelte.ts';

test('toasts follow each other, each for its own time', () => {
	vi.useFakeTimers();
	const toasts = new ToastQueue();
	toasts.add({ message: '' });
	toasts.add({ message: 'a', duration: 'long' });
	toasts.add({ message: 'b' });
	vi.advanceTimersByTime(6999);
	expect([toasts.current.message, toasts.visible]).toEqual(['a', true]);
	vi.advanceTimersByTime(1);
	// One that comes while the card leaves waits for its turn too.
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
