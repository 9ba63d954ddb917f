/**
 * Types of all records that several features share. Endpoint wrappers convert responses to these shapes.
 * Dates are ISO strings, prices are in euros (1 € = 100 coins).
 */
export * from './records/account.ts';
export * from './records/catalogue.ts';
export * from './records/collections.ts';
export * from './records/community.ts';
export * from './records/library.ts';
export * from './records/lists.ts';
export * from './records/notifications.ts';
export * from './records/page-state.ts';
export * from './records/playlists.ts';
export * from './records/season-pass.ts';
export * from './records/shop.ts';
export * from './records/summaries.ts';
export * from './records/support.ts';
