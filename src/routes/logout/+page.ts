import { signOut } from '#lib/core/sign-out.ts';

export const load = () => signOut();
