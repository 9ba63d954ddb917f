import { READER_SESSION_TOKEN_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';

/**
 * By this token the service knows the device that holds the account's reading session. Every answer
 * may bring a new one; without it the stored one stays. Answers the token that counts.
 */
export async function persistReaderSessionToken(token?: string): Promise<string> {
	if (!token) return (await readDataJson<string>(READER_SESSION_TOKEN_PATH, false)) ?? '';
	await writeDataFile(READER_SESSION_TOKEN_PATH, token, false);
	return token;
}
