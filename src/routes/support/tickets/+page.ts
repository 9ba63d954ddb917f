export { loadForMembers as load } from '#lib/core/history/members-only.ts';
