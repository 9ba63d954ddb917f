/** Requests the phone's own rating dialogue, which the phone may not display every time. */
export const requestStoreReview = () =>
	import('@capacitor-community/in-app-review')
		.then(({ InAppReview }) => InAppReview.requestReview())
		.catch(() => {});
