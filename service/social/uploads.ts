/*
 * Takes image uploads in two steps and serves the stored files. A signed-in user first requests a
 * form: type and folder are checked, a storage key is chosen, and a policy holding key, type and
 * expiry is signed. The form is then posted to /uploads/, where the signature stands in for a
 * login and the policy alone decides key and type. Files live in state.uploads, from which the
 * last route answers.
 */
import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import multipart from '@fastify/multipart';
import type { User } from '../accounts/model.ts';
import { bodyOf, paramsOf, requireText, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import type { State } from '../state.ts';

const largest = 10 * 1024 * 1024;
const mostFiles = 200;
/**
 * In milliseconds: 10 * 60 * 1000 = 600,000, so a form is valid for ten minutes.
 */
const formLife = 10 * 60 * 1000;
/**
 * Made anew at each start, so forms signed before a restart no longer pass the signature check.
 */
const secret = randomBytes(32);

/** Allowed image types, with the first bytes of their files. */
const kinds: Record<string, { extension: string; starts: RegExp }> = {
	'image/webp': { extension: 'webp', starts: /^RIFF[^]{4}WEBP/ },
	'image/png': { extension: 'png', starts: /^\x89PNG/ },
	'image/jpeg': { extension: 'jpg', starts: /^\xff\xd8\xff/ },
	'image/gif': { extension: 'gif', starts: /^GIF8/ }
};

const sign = (policy: string) => createHmac('sha256', secret).update(policy).digest('hex');

/** Users may upload files only to the folders of their own records. */
function mayWrite(state: State, user: User, path: string): boolean {
	// Only the first two segments decide: 'ticket/7/photos' is checked as ticket 7.
	const [folder, id] = path.split('/');
	if (folder === 'userImage') return id === user._id;
	if (folder === 'discussion') return Boolean(id);
	// A missing record gives undefined and an unknown folder gives false. Neither equals a user
	// ID, so both are refused.
	const own =
		folder === 'playlist'
			? state.playlists.find((one) => one._id === id)?.createdBy.entityId
			: folder === 'ticket' && state.tickets.find((one) => one._id === id)?.userId;
	return own === user._id;
}

export const uploadRoutes: Routes = (app, state) => {
	app.post(`${main}/upload`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<{ mime: string; fileName: string; filePath: string }>(request);
		const filePath = requireText(body.filePath, 'filePath').replace(/^\/+|\/+$/g, '');
		const kind = kinds[body.mime ?? ''];
		if (!kind) return { status: 415, message: 'UPLOAD_ERROR.TYPE_NOT_ALLOWED' };
		// Accepts two to four segments of word characters and hyphens. Dots don't match, so '..'
		// can't appear in a key.
		if (!/^[\w-]+(\/[\w-]+){1,3}$/.test(filePath) || !mayWrite(state, user, filePath)) {
			return { status: 403, message: 'UPLOAD_ERROR.PATH_NOT_ALLOWED' };
		}
		// 'my photo.png' becomes 'my_photo_png'. The real extension comes from the checked type,
		// and eight random hex digits keep equal names apart.
		const name = String(body.fileName ?? '').replace(/[^\w-]+/g, '_');
		const unique = randomBytes(4).toString('hex');
		const key = `${filePath}/${name.slice(0, 60) || 'file'}-${unique}.${kind.extension}`;
		// The signature covers this exact string, so the client must send it back unchanged; even
		// reordered JSON would fail.
		const policy = JSON.stringify({ key, type: body.mime, until: now().getTime() + formLife });
		return { url: '/uploads/', fields: { key, policy, signature: sign(policy) } };
	});

	// A scope of its own keeps the multipart parser away from the other routes.
	app.register(async (storage) => {
		await storage.register(multipart, { limits: { fileSize: largest, files: 1, fields: 10 } });

		storage.post('/uploads/', async (request, reply) => {
			const file = (await request.file()) ?? fail(400, 'UPLOAD_ERROR.NO_FILE');
			// Sees only fields that arrived before the file part, so the form must put the file
			// last. A missing field reads as an empty string.
			const field = (name: string) => {
				const part = file.fields[name];
				return part && 'value' in part ? String(part.value) : '';
			};
			const signature = Buffer.from(field('signature'));
			const expected = Buffer.from(sign(field('policy')));
			// timingSafeEqual throws on buffers of different length, so the lengths are compared
			// first.
			if (signature.length !== expected.length || !timingSafeEqual(signature, expected)) {
				fail(403, 'UPLOAD_ERROR.SIGNATURE');
			}
			const { key, type, until } = JSON.parse(field('policy'));
			if (until < now().getTime()) fail(403, 'UPLOAD_ERROR.EXPIRED');
			const data = await file.toBuffer();
			// Latin-1 turns each byte into one character, which lets the patterns match raw bytes.
			// The longest pattern, WebP, needs 12 of the 16.
			if (!kinds[type]?.starts.test(data.toString('latin1', 0, 16))) {
				fail(415, 'UPLOAD_ERROR.TYPE_NOT_ALLOWED');
			}
			// Posting the same form twice replaces the file instead of adding a second one. The
			// new entry goes last, so the slice drops the oldest beyond 200.
			const others = state.uploads.filter((one) => one.key !== key);
			state.uploads = [...others, { key, type, data }].slice(-mostFiles);
			reply.code(204);
		});

		storage.get('/uploads/*', async (request, reply) => {
			const key = paramsOf(request)['*'];
			const file =
				state.uploads.find((one) => one.key === key) ?? fail(404, 'UPLOAD_ERROR.FILE_NOT_FOUND');
			reply
				.type(file.type)
				.header('x-content-type-options', 'nosniff')
				.header('content-security-policy', "default-src 'none'")
				.header('cache-control', 'public, max-age=31536000, immutable');
			return file.data;
		});
	});
};
