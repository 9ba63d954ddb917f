import { Keyboard } from '@capacitor/keyboard';
import { isNative } from './device.ts';

export function onKeyboard({ shown, hidden }: { shown?: () => void; hidden: () => void }): void {
	if (!isNative()) return;
	if (shown) void Keyboard.addListener('keyboardWillShow', shown);
	void Keyboard.addListener('keyboardWillHide', hidden);
}
