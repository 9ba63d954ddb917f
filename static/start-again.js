// Reloads the page if the connection was lost while the app's code was loading.
addEventListener('online', () => {
	if (!document.querySelector('main')) location.reload();
});
