import { createReadStream, readFileSync, statSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';

const TYPES: Record<string, string> = {
	'.css': 'text/css',
	'.html': 'text/html',
	'.js': 'text/javascript',
	'.json': 'application/json',
	'.svg': 'image/svg+xml'
};

/** Serves the built app like a web host: unknown paths return index.html. */
export function serveSite(folder: string): Server {
	/** Gzipped files whose names contain a content hash. */
	const packed = new Map<string, Buffer>();
	return createServer(({ url = '/' }, response) => {
		const { pathname } = new URL(url, 'http://localhost');
		const asked = join(folder, decodeURIComponent(pathname));
		const isFile = statSync(asked, { throwIfNoEntry: false })?.isFile() ?? false;
		const file = isFile ? asked : join(folder, 'index.html');
		const lasts = pathname.startsWith('/_app/immutable/');
		const type = TYPES[extname(file)] ?? 'application/octet-stream';
		response.setHeader('content-type', type);
		response.setHeader('cache-control', lasts ? 'max-age=31536000, immutable' : 'no-cache');
		if (!/text|json|svg/.test(type)) return void createReadStream(file).pipe(response);
		const content = packed.get(file) ?? gzipSync(readFileSync(file));
		if (lasts && isFile) packed.set(file, content);
		response.setHeader('content-encoding', 'gzip');
		response.end(content);
	});
}
