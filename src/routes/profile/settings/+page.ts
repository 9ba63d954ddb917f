export { linkedAccountsLoad as load } from '#lib/settings/account/linked/linked-accounts-load.ts';
