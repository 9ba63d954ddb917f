// A connection that goes while the app is loading leaves nobody else to begin anew.
addEventListener('online', () => {
	if (!document.querySelector('main')) location.reload();
});
