import dayjs from 'dayjs';
import relativeTime from 'dayjs/plugin/relativeTime';
import './helpers.ts';

dayjs.extend(relativeTime);

/** "3 giorni fa" */
export const timeAgo = (date: string | number | undefined) => dayjs(date).fromNow();
