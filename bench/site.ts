import { createReadStream, statSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { extname, join } from 'node:path';
import { createGzip } from 'node:zlib';

const TYPES: Record<string, string> = {
	'.css': 'text/css',
	'.html': 'text/html',
	'.js': 'text/javascript',
	'.json': 'application/json',
	'.svg': 'image/svg+xml'
};

/** Serves the built app as a web host does: whatever is no file is a page of the app. */
export const serveSite = (folder: string): Server =>
	createServer(({ url = '/' }, response) => {
		const { pathname } = new URL(url, 'http://localhost');
		const asked = join(folder, decodeURIComponent(pathname));
		const isFile = statSync(asked, { throwIfNoEntry: false })?.isFile() ?? false;
		const file = isFile ? asked : join(folder, 'index.html');
		const lasts = pathname.startsWith('/_app/immutable/');
		const type = TYPES[extname(file)] ?? 'application/octet-stream';
		response.setHeader('content-type', type);
		response.setHeader('cache-control', lasts ? 'max-age=31536000, immutable' : 'no-cache');
		if (!/text|json|svg/.test(type)) return void createReadStream(file).pipe(response);
		response.setHeader('content-encoding', 'gzip');
		createReadStream(file).pipe(createGzip()).pipe(response);
	});
