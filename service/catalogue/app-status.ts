/*
 * Answers both checks from state.switches at the time of each request, so a changed switch shows
 * in the next answer.
 */
import { listOf, queryOf } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';

/** Maintenance and version checks that the app requests at start. */
export const appStatusRoutes: Routes = (app, state) => {
	app.get('/panicMode/maintenance.json', (_request, reply) => {
		reply.header('cache-control', 'no-store');
		return { enable: state.switches.maintenance };
	});

	app.get(`${main}/app/status`, (request) => {
		const { version, platform } = queryOf(request);
		// Both values must be present, but neither affects the status returned.
		if (!listOf(version)[0] || !listOf(platform)[0]) fail(400, 'BAD_REQUEST.VERSION');
		return { status: state.switches.version };
	});
};
