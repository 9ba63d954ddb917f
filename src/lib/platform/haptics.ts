import { Haptics, ImpactStyle } from '@capacitor/haptics';

// Ignores the error of phones without haptics.
export const lightImpact = () => void Haptics.impact({ style: ImpactStyle.Light }).catch(() => {});
export const mediumImpact = () =>
	void Haptics.impact({ style: ImpactStyle.Medium }).catch(() => {});
