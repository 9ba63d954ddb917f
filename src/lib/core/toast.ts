import type { Toast } from './records.ts';
import { toastMessage } from './stores.ts';

/** Adds a toast to the queue. */
export const showToast = (toast: Toast) => toastMessage.set(toast);
