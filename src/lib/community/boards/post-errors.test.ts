import { expect, test } from 'vitest';
import { errorsOf } from './post-errors.ts';

const written = { html: '<p>Ciao</p>', text: 'Ciao' };
const erased = { html: '<p><br></p>', text: '\n' };

test.each([
	['Il faro', written, 1, []],
	['Il faro', written, 3, []],
	['Il faro', written, 4, ['tags']],
	['Il faro', erased, 1, ['text']],
	['   ', written, 1, ['title']],
	['x'.repeat(300), written, 1, []],
	['x'.repeat(301), written, 1, ['title']],
	['', erased, 0, ['title', 'text', 'tags']]
])('errors of the title "%s", text %j and %i tags', (title, content, tags, fields) => {
	expect(Object.keys(errorsOf(title, content, tags))).toEqual(fields);
});
