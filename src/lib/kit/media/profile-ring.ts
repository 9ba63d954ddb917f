export const PROFILE_RING =
	'overflow-hidden rounded-full bg-linear-to-br from-amber via-violet to-violet-deep p-0.5';
