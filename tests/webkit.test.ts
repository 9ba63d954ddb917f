/**
 * A journey through the app in WebKit, the engine of iPhones. Playwright can't control the WebKit of
 * Linux distributions, so the browser is controlled by WebDriver.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { Builder, By, type WebDriver, type WebElement } from 'selenium-webdriver';
import { hasWebKit } from '../scripts/browser.js';
import { expect, test, untilSeen } from './app.ts';
import { APP_PORT } from './ports.ts';

const DRIVER_PORT = APP_PORT + 1000;
/** Time limit for finding or tapping an element, because a frozen page never responds. */
const limit = { timeout: 20_000 };

test.skip(!hasWebKit(), 'WebKitGTK isn’t installed');
// Each test continues where the previous one ended.
test.describe.configure({ mode: 'serial', retries: 0 });

const app = `http://${randomUUID()}.localhost:${APP_PORT}`;
let driver: ChildProcess;
let browser: WebDriver;

test.beforeAll(async () => {
	// By default, xvfb-run leaves a temporary folder behind when it is terminated.
	const display = ['--auto-servernum', '--auth-file', test.info().outputPath('xauthority')];
	driver = spawn('xvfb-run', [...display, 'WebKitWebDriver', `--port=${DRIVER_PORT}`], {
		detached: true,
		// Otherwise, a Wayland desktop would show the browser.
		env: { ...process.env, GDK_BACKEND: 'x11' }
	});
	// Repeated until the driver accepts connections.
	await expect(async () => {
		browser = await new Builder()
			.usingServer(`http://127.0.0.1:${DRIVER_PORT}`)
			.forBrowser('MiniBrowser')
			.build();
	}, 'WebKit starts').toPass(limit);
	await browser.manage().window().setRect({ x: 0, y: 0, width: 390, height: 844 });
	await browser.get(app);
});

// Terminates the whole process group, because a frozen browser can't be closed by WebDriver.
test.afterAll(() => void process.kill(-driver.pid!));

/** Finds the visible element with this text or label: the last one, since popups follow the page. */
async function find(text: string): Promise<WebElement> {
	const matches = `//*[@aria-label="${text}" or text()[normalize-space()="${text}"]]`;
	const enabled = '[not(ancestor-or-self::*[@inert or @aria-disabled="true"])]';
	const elements = await browser.findElements(By.xpath(matches + enabled));
	for (const element of elements.reverse()) if (await element.isDisplayed()) return element;
	throw new Error(`“${text}” isn’t visible`);
}

const see = (text: string) => expect(() => find(text), `“${text}” is visible`).toPass(limit);

const tap = (text: string) =>
	expect(async () => {
		const element = await find(text);
		await browser.executeScript(untilSeen, element);
		await element.click();
	}, `“${text}” can be tapped`).toPass(limit);

const type = (text: string) => browser.actions().sendKeys(text).perform();

test('the introduction leads to the home page', async () => {
	await tap('Scorri per scoprire di più');
	await tap('Vai alla home');
	await tap('No, grazie');
	await see('Fuorigioco a Montecanapo');
});

test('a user signs in', async () => {
	await tap('Profilo');
	await tap('Accedi');
	await tap('Email');
	await type('lettore@example.com');
	await tap('Password');
	await type('Fumetti123');
	await tap('Accedi');
	await see('Continua a leggere');
});

test('following a series shows a message, and the page still responds', async () => {
	await tap('Opzioni: Capitan Ritardo');
	await tap('Scheda della serie');
	await tap('Segui');
	await see('Non segui più questa serie');
	await tap('Segui');
	await see('Ora segui questa serie');
});

test('popups open and close', async () => {
	for (const [button, content] of [
		['In lettura', 'A che punto sei con questa serie?'],
		['Voto', 'Che voto le dai?'],
		['Playlist', 'Crea una playlist']
	] as const) {
		await tap(button);
		await see(content);
		await tap('Chiudi');
	}
});

test('the layout changes when the phone is turned', async () => {
	const turn = (width: number, height: number) =>
		browser.manage().window().setRect({ x: 0, y: 0, width, height });
	const heightOfHeader = async () => (await browser.findElement(By.css('header')).getRect()).height;
	const before = await heightOfHeader();
	await turn(844, 390);
	await expect.poll(heightOfHeader).toBeLessThan(before);
	await turn(390, 844);
	await expect.poll(heightOfHeader).toBe(before);
});

test('a volume is bought', async () => {
	await tap('Acquista');
	await tap('Volume 2');
	await tap('Prosegui');
	await tap('499');
	await tap('Conferma e paga');
	await see('Acquisto riuscito!');
	await tap('Chiudi');
});

test('a reply is written', async () => {
	await tap('Bacheca');
	await tap('Risposte: 3');
	await tap('Scrivi il tuo commento...');
	await type('Alla fermata del tram');
	await tap('Invia');
	await see('4 Risposte');
	await see('Alla fermata del tram');
});

test('reading continues in the next chapter', async () => {
	await browser.get(`${app}/serie/capitan-ritardo/1/1/7/reader`);
	await tap('Ho capito');
	await tap('Avanti');
	await see('Pagina 8 di 8');
	await tap('Avanti');
	await see('Pagina 1 di 12');
});
