import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { buildService } from './app.ts';
import { withOwnClock } from './clock.ts';

/** How many host names keep their state at a time. */
const HOSTS = 60;

type Handler = (request: IncomingMessage, response: ServerResponse) => void;

/**
 * One state per host name, made at the first call: whoever opens the app as "anything.localhost"
 * has a service of their own, so that tests run side by side.
 */
const hosts = new Map<string, Promise<Handler>>();

async function open(): Promise<Handler> {
	const inOwnTime = withOwnClock();
	return inOwnTime(async () => {
		const service = buildService({ publicUrl: process.env.SERVICE_URL });
		await service.ready();
		return (request, response) => inOwnTime(() => service.routing(request, response));
	});
}

const server = createServer(async (request, response) => {
	const host = (request.headers.host ?? '').replace(/:\d+$/, '');
	const handler = hosts.get(host) ?? open();
	// The one used last goes to the end; the one unused for longest leaves.
	hosts.delete(host);
	hosts.set(host, handler);
	if (hosts.size > HOSTS) hosts.delete(hosts.keys().next().value!);
	(await handler)(request, response);
});

const port = Number(process.env.PORT ?? 4400);
hosts.set('localhost', open());
await hosts.get('localhost');
server.on('error', (error: NodeJS.ErrnoException) => {
	if (error.code !== 'EADDRINUSE') throw error;
	console.error(`Port ${port} is taken. Is the service running already?`);
	process.exit(1);
});
server.listen(port, () => console.log(`Service ready at http://localhost:${port}`));
