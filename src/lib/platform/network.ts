import { Network } from '@capacitor/network';

export async function isConnected(): Promise<boolean> {
	return (await Network.getStatus()).connected;
}

export function onConnectionChange(callback: (connected: boolean) => void): void {
	void Network.addListener('networkStatusChange', ({ connected }) => callback(connected));
}
