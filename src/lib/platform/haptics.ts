import { Haptics, ImpactStyle } from '@capacitor/haptics';

// A phone that cannot tick is no reason to fail a tap.
export const lightImpact = () => void Haptics.impact({ style: ImpactStyle.Light }).catch(() => {});
export const mediumImpact = () =>
	void Haptics.impact({ style: ImpactStyle.Medium }).catch(() => {});
