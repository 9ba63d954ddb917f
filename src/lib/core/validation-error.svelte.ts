/**
 * Validation error of a form field. It disappears when the user changes the input, even if the response
 * to the previous attempt arrives later.
 */
export class ValidationError {
	#typed: () => unknown;
	#tried = $state('');
	#text = $state('');

	constructor(typed: () => unknown) {
		this.#typed = typed;
	}

	#now = () => JSON.stringify(this.#typed());

	/** Starts a new attempt with the current input. `text` is the error of the client-side validation. */
	begin(text = ''): void {
		this.#tried = this.#now();
		this.#text = text;
	}

	get text(): string {
		return this.#tried === this.#now() ? this.#text : '';
	}

	set text(text: string) {
		this.#text = text;
	}
}
