import { getContext, setContext, tick } from 'svelte';

import { historySettled } from '#lib/core/history/history.ts';
import { getEntry, type PopupEntry } from './entry.ts';
import { raise, show } from './layers.ts';
import { followFinger, type Draggable } from './sheet-drag.ts';

export type ClosedBy = 'swipe' | 'backdrop' | 'header' | 'owner' | 'navigation';

/** What owners do with a sheet through `instance`. */
export interface SheetHandle {
	present(): Promise<void>;
	/**
	 * Resolves once the history is at rest, so that another page or popup may follow, to whether the
	 * sheet was still there: who has closed it meanwhile wants nothing more of it.
	 */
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
	onClosed: (by: ClosedBy) => void;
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
	readonly #takeEntry = getEntry();
	#entry: PopupEntry | undefined;
	#cross: (() => void) | undefined;
	#lower: (() => void) | undefined;
	/** How it closes, once that has begun. */
	#closedBy: ClosedBy | undefined;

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

	/** What `isOpen` of the frame says. */
	follow(isOpen: boolean | undefined): void {
		if (isOpen === undefined) this.#entry ??= this.#takeEntry();
		void ((isOpen ?? this.#entry) ? this.present() : this.dismiss());
	}

	async present(): Promise<void> {
		if (this.stop > 0) return;
		this.#entry ??= this.#takeEntry();
		const { initialBreakpoint, centred, onWillPresent, onDidPresent } = this.#settings();
		this.#closedBy = undefined;
		this.reach = this.stop = centred ? 1 : initialBreakpoint;
		this.mounted = true;
		onWillPresent();
		await tick();
		if (!this.#layer || this.stop === 0) return;
		this.#frame.inert = false;
		await show(this.#layer, this.stop);
		if (this.#layer && this.stop > 0) onDidPresent();
	}

	async dismiss(by: ClosedBy = 'owner'): Promise<boolean> {
		const isOpen = this.stop > 0;
		if (isOpen) await this.#close(by);
		await historySettled();
		return isOpen;
	}

	async #close(by: ClosedBy): Promise<void> {
		this.stop = 0;
		this.#closedBy = by;
		// Its component may have ended by the time it has left.
		const { onWillDismiss, onClosed } = this.#settings();
		onWillDismiss();
		// The component ends with its entry, and tells the owner then.
		if (this.#entry) {
			this.#lower?.();
			return void (await this.#entry.leave());
		}
		const layer = this.#layer;
		if (layer) {
			// No second answer while it leaves; taps do not fall through to the page either.
			this.#frame.inert = true;
			await show(layer, 0);
		}
		// Called back meanwhile, or left behind by its owner.
		if (this.stop > 0 || this.#layer !== layer) return;
		this.mounted = false;
		await tick();
		onClosed(by);
	}

	/** Its component ends: of a popup with an entry nobody else knows that it has closed. */
	end(): void {
		const wasOpen = this.mounted && this.#closedBy !== 'navigation';
		this.stop = 0;
		if (wasOpen && this.#entry) this.#settings().onClosed(this.#closedBy ?? 'owner');
	}

	/**
	 * At once, since the next page would have to wait for the slide of a whole screen. A link may also lead
	 * to the page that is shown, with another query.
	 */
	async leaveWithPage(nextPage: Promise<void>, isSamePage: boolean): Promise<void> {
		if (isSamePage && this.#entry?.isPage) return;
		this.#closedBy = 'navigation';
		this.#layer?.remove();
		await nextPage.catch(() => {});
		if (this.#layer) await this.dismiss('navigation');
	}

	/** The back button and Escape do what the cross of its header does. */
	closeLike(cross: () => void): () => void {
		this.#cross = cross;
		return () => (this.#cross = undefined);
	}

	/** As the cross, a tap outside or a swipe does. */
	#wayOut = () => {
		const { backdropCloses, breakpoints } = this.#settings();
		if (this.stop > 0 && this.#cross) return this.#cross;
		const closes = this.stop > 0 && (backdropCloses || breakpoints.includes(0));
		return closes ? () => void this.dismiss(backdropCloses ? 'backdrop' : 'swipe') : undefined;
	};

	async setCurrentBreakpoint(stop: number): Promise<void> {
		if (!this.#layer || ![this.stop, ...this.stops].includes(stop)) return;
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
		const lower = (this.#lower = raise(layer, this.#wayOut, this.#entry));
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
	sheet: Sheet;
}

const KEY = Symbol('popup');

/** Tells a popup's header which popup it closes, and under which id its title names it. */
export const publishPopup = (popup: PopupContext) => setContext(KEY, popup);
export const getPopup = () => getContext<PopupContext | undefined>(KEY);
