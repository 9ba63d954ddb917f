/*
 * Checks the name and media type that describeFile derives from plain strings, without a canvas or
 * network.
 */
import { expect, test } from 'vitest';
import { describeFile } from './upload.ts';

// Only the last extension is dropped, and a plus sign is replaced only when an encoded type is
// given.
test.each([
	['My photo+1.png', 'image/png', 'image/webp', 'My_photo_1', 'image/webp'],
	['scan.v2.jpg', 'image/jpeg', 'image/png', 'scan.v2', 'image/png'],
	['cat 1.gif', 'image/gif', undefined, 'cat_1', 'image/gif'],
	['1790000000.png', 'image/gif', undefined, '1790000000', 'image/gif'],
	['doc.pdf', 'application/pdf', undefined, 'doc', 'application/pdf'],
	['senza', 'image/png', undefined, 'senza', 'image/png']
])('uploads "%s" of type %s', (name, type, encodedType, fileName, mime) => {
	expect(describeFile(name, type, encodedType)).toEqual({ fileName, mime });
});
