import { serveSite } from '../scripts/serve-site.ts';
import { APP_PORT } from './ports.ts';

serveSite('build').listen(APP_PORT);
