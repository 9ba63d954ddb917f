import type { Toast } from './records.ts';
import { toastMessage } from './stores.ts';

/** Shows a card at the edge of the screen, after those that wait already. */
export const showToast = (toast: Toast) => toastMessage.set(toast);
