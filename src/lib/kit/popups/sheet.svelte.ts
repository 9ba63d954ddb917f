import { getContext, setContext, tick } from 'svelte';
import { raise, show } from './layers.ts';
import { followFinger, type Draggable } from './sheet-drag.ts';

export type ClosedBy = 'swipe' | 'backdrop' | 'header' | 'owner' | 'navigation';

/** What owners do with a sheet through `instance`. */
export interface SheetHandle {
	present(): Promise<void>;
	/** Resolves once the sheet has closed, to whether its owner has been told so. */
	dismiss(by?: ClosedBy): Promise<boolean>;
	setCurrentBreakpoint(stop: number): Promise<void>;
}

interface SheetSettings {
	initialBreakpoint: number;
	breakpoints: readonly number[];
	backdropCloses: boolean;
	/** Stands in the middle of the screen and cannot be dragged. */
	centred: boolean;
	onWillPresent: () => void;
	onDidPresent: () => void;
	onWillDismiss: () => void;
	/** Tells whether somebody listened. */
	onClosed: (by: ClosedBy) => boolean;
}

/** A sheet's life, from its opening until it has gone. */
export class Sheet implements SheetHandle, Draggable {
	/** Whether the sheet is in the page. */
	mounted = $state(false);
	/** Where it rests, or is heading: 0 when closed. */
	stop = 0;
	/** How much of it may be seen until it rests again. */
	reach = $state(1);
	#settings: () => SheetSettings;
	#layer: HTMLElement | undefined;
	#closing = Promise.resolve(false);

	get #frame(): HTMLElement {
		return this.#layer!.querySelector<HTMLElement>('[role=dialog]')!;
	}

	constructor(settings: () => SheetSettings) {
		this.#settings = settings;
	}

	get stops(): readonly number[] {
		const { centred, breakpoints } = this.#settings();
		return centred ? [] : breakpoints;
	}

	async present(): Promise<void> {
		if (this.stop > 0) return;
		const { initialBreakpoint, centred, onWillPresent, onDidPresent } = this.#settings();
		this.reach = this.stop = centred ? 1 : initialBreakpoint;
		this.mounted = true;
		onWillPresent();
		await tick();
		if (!this.#layer || this.stop === 0) return;
		this.#frame.inert = false;
		await show(this.#layer, this.stop);
		if (this.#layer && this.stop > 0) onDidPresent();
	}

	dismiss(by: ClosedBy = 'owner'): Promise<boolean> {
		if (this.stop > 0) this.#closing = this.#close(by);
		return this.#closing;
	}

	async #close(by: ClosedBy): Promise<boolean> {
		const { onWillDismiss, onClosed } = this.#settings();
		this.stop = 0;
		onWillDismiss();
		if (this.#layer) {
			// No second answer while it leaves; taps do not fall through to the page either.
			this.#frame.inert = true;
			await show(this.#layer, 0);
			// Called back meanwhile, or left behind by its owner.
			if (this.stop > 0 || !this.#layer) return false;
		}
		this.mounted = false;
		await tick();
		return onClosed(by);
	}

	/** At once, since the next page would have to wait for the slide of a whole screen. */
	async leaveWithPage(nextPage: Promise<void>): Promise<void> {
		this.#layer?.remove();
		await nextPage.catch(() => {});
		if (this.#layer) await this.dismiss('navigation');
	}

	/** As a tap outside or a swipe does. */
	#wayOut = () => {
		const { backdropCloses, breakpoints } = this.#settings();
		const closes = this.stop > 0 && (backdropCloses || breakpoints.includes(0));
		return closes ? () => void this.dismiss(backdropCloses ? 'backdrop' : 'swipe') : undefined;
	};

	async setCurrentBreakpoint(stop: number): Promise<void> {
		if (!this.#layer || !this.stops.includes(stop)) return;
		if (stop === 0) return void (await this.dismiss());
		this.stop = stop;
		this.reach = Math.max(this.reach, stop);
		await show(this.#layer, stop);
		if (this.stop === stop) this.reach = stop;
	}

	drag(shown: number): void {
		if (!this.#layer) return;
		this.reach = Math.max(...this.stops);
		this.#layer.dataset.dragging = '';
		void show(this.#layer, shown);
	}

	release(stop: number): void {
		delete this.#layer?.dataset.dragging;
		void (stop === 0 ? this.dismiss('swipe') : this.setCurrentBreakpoint(stop));
	}

	attach = (layer: HTMLElement) => {
		this.#layer = layer;
		const lower = raise(layer, this.#wayOut);
		const letGo = followFinger(
			layer.querySelector<HTMLElement>('.popup-frame, .popup-card')!,
			this
		);
		return () => {
			this.#layer = undefined;
			letGo();
			lower();
		};
	};
}

interface PopupContext {
	titleId: string;
	sheet: SheetHandle;
}

const KEY = Symbol('popup');

/** Tells a popup's header which popup it closes, and under which id its title names it. */
export const publishPopup = (popup: PopupContext) => setContext(KEY, popup);
export const getPopup = () => getContext<PopupContext | undefined>(KEY);
