import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { buildService } from './app.ts';
import { withOwnClock } from './clock.ts';

/** Maximum number of service instances in memory, one per host name. */
const HOSTS = 60;

type Handler = (request: IncomingMessage, response: ServerResponse) => void;

/**
 * Request handlers by host name, each with its own state: tests use "<name>.localhost" to run in
 * parallel.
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
	// Moves the host to the end of the map, so that the least recently used host is removed first.
	hosts.delete(host);
	hosts.set(host, handler);
	if (hosts.size > HOSTS) hosts.delete(hosts.keys().next().value!);
	(await handler)(request, response);
});

const port = Number(process.env.PORT ?? process.env.PUBLIC_SERVICE_PORT ?? 4400);
hosts.set('localhost', open());
await hosts.get('localhost');
server.on('error', (error: NodeJS.ErrnoException) => {
	if (error.code !== 'EADDRINUSE') throw error;
	console.error(
		`Port ${port} is taken. If that isn't the stand-in service, set PUBLIC_SERVICE_PORT to another port.`
	);
	process.exit(1);
});
server.listen(port, () => console.log(`Service ready at http://localhost:${port}`));
