import { serveSite } from '../scripts/site.ts';
import { APP_PORT } from './ports.ts';

serveSite('build').listen(APP_PORT);
