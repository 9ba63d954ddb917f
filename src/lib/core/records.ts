/**
 * The records that several screens share, each in the one shape in which the app knows it. Where
 * the service sends another one, the endpoint wrappers convert. Dates are ISO texts; prices are in
 * euro, of which each makes 100 coins.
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
