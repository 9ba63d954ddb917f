import 'dayjs/locale/it';
import dayjs from 'dayjs';
import { expect, test } from 'vitest';
import { spanOf } from './event-span.ts';

dayjs.locale('it');

test.each([
	['2025-12-05', '2025-12-05', { from: 'Venerdì 5 Dicembre 2025' }],
	['2025-12-05', '2025-12-07', { from: '5', to: '7 Dicembre 2025' }],
	['2025-11-28', '2025-12-02', { from: '28 Novembre', to: '2 Dicembre 2025' }],
	['2025-12-30', '2026-01-02', { from: '30 Dicembre 2025', to: '2 Gennaio 2026' }],
	['2024-12-15', '2025-12-15', { from: '15 Dicembre 2024', to: '15 Dicembre 2025' }]
])('formats the dates from %s to %s', (startDate, endDate, span) => {
	expect(spanOf({ startDate: `${startDate}T10:00`, endDate: `${endDate}T18:00` })).toEqual(span);
});
