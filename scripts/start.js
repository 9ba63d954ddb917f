/** `npm start`: runs the stand-in service and the app's development server. */
import { installPackages, start } from './setup.js';

// Many hosted machines set PORT: the service would listen on it, but the app uses PUBLIC_SERVICE_PORT.
delete process.env.PORT;

installPackages();
start('node', ['service/main.ts']);
const app = start('vite', ['dev', '--clearScreen', 'false']);
app.on('exit', (code) => process.exit(code ?? 1));
