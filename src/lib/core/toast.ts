import type { Toast } from './records.ts';
import { toastMessage } from './stores.ts';

/** Shows a toast, after those that are already queued. */
export const showToast = (toast: Toast) => toastMessage.set(toast);
