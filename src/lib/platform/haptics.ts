import { Haptics, ImpactStyle } from '@capacitor/haptics';

// Short, light vibration. Does nothing on phones without haptics.
export const lightImpact = () => void Haptics.impact({ style: ImpactStyle.Light }).catch(() => {});
export const mediumImpact = () =>
	void Haptics.impact({ style: ImpactStyle.Medium }).catch(() => {});
