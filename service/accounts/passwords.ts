import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

const length = 32;

export function hashPassword(password: string): string {
	const salt = randomBytes(16);
	return `${salt.toString('hex')}:${scryptSync(password, salt, length).toString('hex')}`;
}

export function passwordMatches(password: unknown, stored: string): boolean {
	const [salt, hash] = stored.split(':');
	if (!salt || !hash || typeof password !== 'string') return false;
	const given = scryptSync(password, Buffer.from(salt, 'hex'), length);
	return timingSafeEqual(given, Buffer.from(hash, 'hex'));
}

/** Requires 6 characters with a lower-case letter, an upper-case letter and a digit. */
export function passwordIsStrong(password: unknown): password is string {
	return typeof password === 'string' && /^(?=.*\p{Ll})(?=.*\p{Lu})(?=.*\d).{6,}$/u.test(password);
}
