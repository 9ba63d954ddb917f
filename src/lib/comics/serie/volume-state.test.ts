import { expect, test } from 'vitest';
import type { CoverVolume } from '../cards/volume-facts.ts';
import type { Access } from './reading-verdict.ts';
import { chapterState, isForSale, volumeState } from './volume-state.ts';

const now = Date.parse('2026-05-10T12:00:00Z');
const past = '2026-05-01T00:00:00Z';
const soon = '2026-05-20T00:00:00Z';
const paid = { free: false };
const free = { free: true, limited: false };
const preview = { free: true, limited: true };
const onSale: CoverVolume = {
	number: 1,
	price: { price: 4.99 },
	purchasable: true,
	releaseDate: past,
	chapters: [paid, paid]
};

test.each<[string, Partial<CoverVolume>, Access]>([
	['sale', {}, {}],
	['sale', { chapters: [] }, {}],
	['sale', { releaseDate: undefined }, {}],
	['sale', { price: { price: 4.99, salePrice: 4.99 } }, {}],
	['offer', { price: { price: 4.99, salePrice: 2.99 } }, {}],
	['owned', { price: { price: 4.99, salePrice: 2.99 } }, { owned: true }],
	['owned', { releaseDate: soon, preorder: true }, { owned: true }],
	['free', { chapters: [free, free], price: { price: 4.99, salePrice: 2.99 } }, {}],
	['coming', { chapters: [free], releaseDate: soon }, {}],
	['preorderable', { preorder: true, publicationDate: soon, releaseDate: soon }, {}],
	['preorder', { preorder: true, publicationDate: past, releaseDate: soon }, {}],
	['coming', { preorder: true, purchasable: false, releaseDate: soon }, {}],
	['coming', { purchasable: false, releaseDate: soon }, { subscribed: true }],
	['unavailable', { purchasable: false }, {}],
	['subscribed', { purchasable: false, subscription: true }, { subscribed: true }],
	['preview', { chapters: [preview, paid] }, {}],
	['free-chapter', { chapters: [free, paid] }, {}],
	['subscribed', { chapters: [preview, paid], subscription: true }, { subscribed: true }],
	['subscription', { subscription: true }, {}]
])('volume state "%s": volume %o, access %o', (state, fields, rights) => {
	expect(volumeState({ ...onSale, ...fields }, rights, now)).toBe(state);
});

test.each<[boolean, Partial<CoverVolume>]>([
	[true, {}],
	[true, { preorder: true, publicationDate: past, releaseDate: soon }],
	[false, { publicationDate: soon }],
	[false, { purchasable: false }],
	[false, { price: undefined }],
	[false, { price: { price: 0 } }]
])('volume is for sale: %s, for %o', (expected, fields) => {
	expect(isForSale({ ...onSale, ...fields }, now)).toBe(expected);
});

test.each<[string, object, { releaseDate?: string; preorder?: boolean }, Access]>([
	['locked', paid, {}, {}],
	['locked', paid, { releaseDate: past, preorder: true }, {}],
	['free', free, {}, {}],
	['preview', preview, {}, {}],
	['open', paid, {}, { owned: true }],
	['open', preview, {}, { subscribed: true }],
	['open', paid, {}, { isEditor: true }],
	['coming', free, { releaseDate: soon }, {}],
	['coming', paid, { releaseDate: soon }, { subscribed: true }],
	['coming', { ...paid, releaseDate: soon }, { releaseDate: past }, { subscribed: true }],
	['preorder', free, { releaseDate: soon, preorder: true }, {}],
	['preorder', paid, { releaseDate: soon, preorder: true }, { subscribed: true }],
	['coming', paid, { releaseDate: soon, preorder: true }, { owned: true }],
	['coming', paid, { releaseDate: soon, preorder: true }, { isEditor: true }]
])('chapter state "%s": chapter %o, volume %o, access %o', (state, chapter, volume, rights) => {
	expect(chapterState(chapter, volume, rights, now)).toBe(state);
});
