class EventLog {
	entries = $state.raw<string[]>([]);

	/** Usage: `<SearchInput {...log.on('SearchInput', 'onchange')} />` logs the component's events. */
	on(component: string, ...names: string[]): Record<string, (detail?: unknown) => void> {
		return Object.fromEntries(
			names.map((name) => [name, (detail?: unknown) => this.add(`${component} ${name}`, detail)])
		);
	}

	add(name: string, detail?: unknown): void {
		const text = detail === undefined ? '' : ` ${describe(detail)}`;
		this.entries = [`${name}${text}`, ...this.entries].slice(0, 30);
	}
}

function describe(detail: unknown): string {
	try {
		return JSON.stringify(detail, (_, value) => (value instanceof Event ? value.type : value));
	} catch {
		return String(detail);
	}
}

export const log = new EventLog();
