/** The phone's own request to rate the app; the phone decides whether it shows. */
export const requestStoreReview = () =>
	import('@capacitor-community/in-app-review')
		.then(({ InAppReview }) => InAppReview.requestReview())
		.catch(() => {});
