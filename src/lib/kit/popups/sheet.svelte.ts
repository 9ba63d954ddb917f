import { getContext, setContext, tick } from 'svelte';

import { historySettled } from '#lib/core/history/history.ts';
import { getEntry, type PopupEntry } from './entry.ts';
import { raise, show } from './layers.ts';
import { followFinger, type Draggable } from './sheet-drag.ts';

export type ClosedBy = 'swipe' | 'backdrop' | 'header' | 'owner' | 'navigation';

/** Methods of a sheet that its parent component can call through `instance`. */
export interface SheetHandle {
	present(): Promise<void>;
	/**
	 * Resolves when the history has settled, so that the next navigation or popup can follow. Returns false
	 * if the sheet was already closed, in which case the caller shouldn't continue.
	 */
	dismiss(by?: ClosedBy): Promise<boolean>;
	setCurrentBreakpoint(stop: number): Promise<void>;
}

interface SheetSettings {
	initialBreakpoint: number;
	breakpoints: readonly number[];
	backdropCloses: boolean;
	/** The sheet is a card in the centre of the screen, which can't be dragged. */
	centred: boolean;
	onWillPresent: () => void;
	onDidPresent: () => void;
	onWillDismiss: () => void;
	onClosed: (by: ClosedBy) => void;
}

export class Sheet implements SheetHandle, Draggable {
	mounted = $state(false);
	/** Fraction of the height at which the sheet rests or to which it is moving; 0 if closed. */
	stop = 0;
	/** Largest visible fraction of the sheet's height during the current movement. */
	reach = $state(1);
	#settings: () => SheetSettings;
	#layer: HTMLElement | undefined;
	readonly #takeEntry = getEntry();
	#entry: PopupEntry | undefined;
	#closeByButton: (() => void) | undefined;
	#removeLayer: (() => void) | undefined;
	/** Undefined until the sheet starts to close. */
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

	/** Opens or closes the sheet after a change of the prop `isOpen`. */
	setOpen(isOpen: boolean | undefined): void {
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
		// Read the callbacks now, because the component may be destroyed during the closing animation.
		const { onWillDismiss, onClosed } = this.#settings();
		onWillDismiss();
		// Leaving the history entry destroys the component, and `destroy()` then notifies the parent
		// component.
		if (this.#entry) {
			this.#removeLayer?.();
			return void (await this.#entry.leave());
		}
		const layer = this.#layer;
		if (layer) {
			// Ignore taps during the closing animation, without letting them through to the page.
			this.#frame.inert = true;
			await show(layer, 0);
		}
		// Stop if the sheet was reopened during the animation, or its component destroyed.
		if (this.stop > 0 || this.#layer !== layer) return;
		this.mounted = false;
		await tick();
		onClosed(by);
	}

	/**
	 * Called when the component is destroyed. For popups with a history entry, only this notifies the
	 * parent component.
	 */
	destroy(): void {
		const wasOpen = this.mounted && this.#closedBy !== 'navigation';
		this.stop = 0;
		if (wasOpen && this.#entry) this.#settings().onClosed(this.#closedBy ?? 'owner');
	}

	/**
	 * Removes the sheet without an animation, which would delay the next page. A sheet that is the page
	 * itself remains if only the query changes.
	 */
	async leaveWithPage(nextPage: Promise<void>, isSamePage: boolean): Promise<void> {
		if (isSamePage && this.#entry?.isPage) return;
		this.#closedBy = 'navigation';
		this.#layer?.remove();
		await nextPage.catch(() => {});
		if (this.#layer) await this.dismiss('navigation');
	}

	/** Makes Escape and the back button run the same code as the close button. */
	closeLike(closeByButton: () => void): () => void {
		this.#closeByButton = closeByButton;
		return () => (this.#closeByButton = undefined);
	}

	/**
	 * Returns what Escape and the back button do: the same as the close button, a tap outside or a swipe.
	 */
	#closeAction = () => {
		const { backdropCloses, breakpoints } = this.#settings();
		if (this.stop > 0 && this.#closeByButton) return this.#closeByButton;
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
		const removeLayer = (this.#removeLayer = raise(layer, this.#closeAction, this.#entry));
		const stopDragging = followFinger(
			layer.querySelector<HTMLElement>('.popup-frame, .popup-card')!,
			this
		);
		return () => {
			this.#layer = undefined;
			stopDragging();
			removeLayer();
		};
	};
}

interface PopupContext {
	titleId: string;
	sheet: Sheet;
}

const KEY = Symbol('popup');

/** Gives the popup's header access to the sheet that it closes and to the ID of the title. */
export const publishPopup = (popup: PopupContext) => setContext(KEY, popup);
export const getPopup = () => getContext<PopupContext | undefined>(KEY);
