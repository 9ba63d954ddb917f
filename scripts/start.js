/** `npm start`: runs the stand-in service and the app's development server. */
import { installPackages, start } from './setup.js';

installPackages();
start('node', ['service/main.ts']);
const app = start('vite', ['dev', '--clearScreen', 'false']);
app.on('exit', (code) => process.exit(code ?? 1));
