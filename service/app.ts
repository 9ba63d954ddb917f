/*
 * Builds the Fastify server around one state object, which all routes share. A request passes the
 * JSON parser, the check for expired sessions and its wrapped handler; then the `onSend` hook
 * completes the URLs in the response. Errors go to one handler, which gives them a common shape.
 * The order of the set-up matters, because the hooks have to be in place before the routes that
 * depend on them.
 */
import cors from '@fastify/cors';
import Fastify, { type FastifyInstance } from 'fastify';
import { friendRoutes } from './accounts/friends.ts';
import { profileRoutes } from './accounts/profile.ts';
import { providerRoutes } from './accounts/providers.ts';
import { findByEmail, openSession } from './accounts/sessions.ts';
import { signInRoutes } from './accounts/sign-in.ts';
import { welcomeGiftRoutes } from './accounts/welcome-gift.ts';
import { appStatusRoutes } from './catalogue/app-status.ts';
import { collectionRoutes } from './catalogue/collections.ts';
import { indexFileRoutes } from './catalogue/index-files.ts';
import { pictureRoutes } from './catalogue/pictures.ts';
import { searchRoutes } from './catalogue/search.ts';
import { seriesRoutes } from './catalogue/series.ts';
import { testControls } from './test-controls.ts';
import { ServiceError, type Routes } from './http.ts';
import { refuseExpiredSession } from './request.ts';
import { homeRoutes } from './library/home.ts';
import { libraryRoutes } from './library/library.ts';
import { wishlistRoutes } from './library/wishlist.ts';
import { chapterRoutes } from './reading/chapters.ts';
import { pageRoutes } from './reading/pages.ts';
import { readerSessionRoutes } from './reading/session.ts';
import { createState } from './seed/index.ts';
import { shopRoutes } from './shop/index.ts';
import { socialRoutes } from './social/index.ts';
import { ticketRoutes } from './support/tickets.ts';

interface ServiceOptions {
	/** Base URL of the service in responses; defaults to the host that each request used. */
	publicUrl?: string;
	/** Session tokens valid from the start, by e-mail address. */
	tokens?: Record<string, string>;
}

const areas: Routes[] = [
	appStatusRoutes,
	indexFileRoutes,
	pictureRoutes,
	seriesRoutes,
	searchRoutes,
	collectionRoutes,
	signInRoutes,
	providerRoutes,
	profileRoutes,
	friendRoutes,
	welcomeGiftRoutes,
	libraryRoutes,
	wishlistRoutes,
	homeRoutes,
	chapterRoutes,
	pageRoutes,
	readerSessionRoutes,
	socialRoutes,
	shopRoutes,
	ticketRoutes
];

export function buildService(options: ServiceOptions = {}): FastifyInstance {
	// Allows bodies up to 20 MiB. Fastify answers 404 if a path parameter is longer than its
	// limit, which is 100 characters unless raised as here.
	const app = Fastify({ bodyLimit: 20 * 1024 * 1024, routerOptions: { maxParamLength: 300 } });
	const state = createState();
	for (const [email, token] of Object.entries(options.tokens ?? {})) {
		const user = findByEmail(state, email);
		// Addresses without a user in the seeded state are skipped without an error.
		if (user) openSession(state, user, token);
	}
	app.decorate('state', state);
	app.decorate('originOf', (request) => {
		return options.publicUrl ?? `${request.protocol}://${request.host}`;
	});

	app.register(cors, {
		origin: '*',
		methods: ['GET', 'HEAD', 'POST', 'PUT', 'PATCH', 'DELETE'],
		maxAge: 86_400
	});

	app.removeContentTypeParser('application/json');
	app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
		// Accepts an empty body as undefined; Fastify's own JSON parser would refuse it. Handlers
		// must therefore expect a missing body.
		if (!body) return done(null, undefined);
		try {
			done(null, JSON.parse(String(body)));
		} catch {
			done(new ServiceError(400, 'BAD_REQUEST.BODY'));
		}
	});

	// Handlers that return undefined respond with 204 (no content).
	app.addHook('onRoute', (route) => {
		// Fastify calls this hook while a route is being registered, so it affects only routes
		// added after it. `call` keeps the `this` that Fastify gives to handlers.
		const { handler } = route;
		route.handler = async function (request, reply) {
			const result = await handler.call(this, request, reply);
			if (result !== undefined && result !== null) return result;
			// If the handler has already sent a response, returning `reply` keeps Fastify from
			// sending a second one.
			return reply.sent ? reply : reply.code(204).send();
		};
	});

	// Turns the file paths of records into absolute URLs, which the app can load from any device.
	app.addHook('onSend', async (request, _reply, payload) => {
		// Buffers and streams pass unchanged. In text, a path is replaced only right after a
		// quotation mark, at the start of a JSON string: `"/images/a.png"` gets the origin in
		// front, but a path in the middle of a sentence stays.
		if (typeof payload !== 'string') return payload;
		return payload.replace(
			/"\/(images|uploads|checkout|pages)\//g,
			`"${app.originOf(request)}/$1/`
		);
	});

	app.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
		// Errors without a status are unexpected ones: they become 500 and are logged.
		const statusCode = error.statusCode ?? 500;
		if (statusCode >= 500) console.error(error);
		// Details are spread last into the response, so a `ServiceError` can replace the standard
		// fields, such as `message`.
		const details = error instanceof ServiceError ? error.details : {};
		reply.code(statusCode).send({
			statusCode,
			error: statusCode >= 500 ? 'Internal Server Error' : 'Refused',
			message: error.message,
			...details
		});
	});

	if (process.env.NODE_ENV !== 'production') testControls(app, state);
	// Added after the test controls, so that tests can also see and answer requests that it refuses.
	app.addHook('preHandler', refuseExpiredSession);
	for (const routes of areas) routes(app, state);
	return app;
}
