import { Network } from '@capacitor/network';

export async function isConnected(): Promise<boolean> {
	return (await Network.getStatus()).connected;
}

/** Whether downloads may cost the user money. */
export async function usesMobileData(): Promise<boolean> {
	return (await Network.getStatus()).connectionType === 'cellular';
}

export function onConnectionChange(callback: (connected: boolean) => void): void {
	void Network.addListener('networkStatusChange', ({ connected }) => callback(connected));
}
