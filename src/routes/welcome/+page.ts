export { loadForMembers as load } from '#lib/core/members-only.ts';
