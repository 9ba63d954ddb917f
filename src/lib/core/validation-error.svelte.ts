/**
 * What is wrong with what was typed. It is said of that alone: once anything else stands there, the next
 * try begins clean, however late the answer to the last one comes.
 */
export class ValidationError {
	#typed: () => unknown;
	#tried = $state('');
	#text = $state('');

	constructor(typed: () => unknown) {
		this.#typed = typed;
	}

	#now = () => JSON.stringify(this.#typed());

	/** A try begins, with what stands there now and what is wrong with it at first sight. */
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
