/** The editor behind a rich-text field. Only those who write load it. */
import { baseKeymap, setBlockType, toggleMark } from 'prosemirror-commands';
import { history, redo, undo } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import {
	DOMParser as SchemaParser,
	DOMSerializer,
	Fragment,
	Slice,
	type Node,
	type Schema
} from 'prosemirror-model';
import { EditorState, TextSelection, type Command, type Transaction } from 'prosemirror-state';
import { EditorView } from 'prosemirror-view';
import { parseHtml } from '#lib/core/html.ts';
import type { EditorContent } from '#lib/comics/talk/posting.ts';
import { addLinks } from './links.ts';
import { splitLines } from './pasted.ts';
import { postSchema, reviewSchema } from './schema.ts';

export type Format = 'strong' | 'em' | 'underline';
export type HeadingLevel = 1 | 2 | 3;

/** How the text at the cursor looks. */
export interface Look {
	formats: readonly Format[];
	heading?: HeadingLevel;
}

/** A friend's name that is being typed after "@", or an emoji's after ":", and where it stands on the screen. */
export interface Query {
	mark: '@' | ':';
	term: string;
	rect: { left: number; top: number };
}

export interface RichTextOptions {
	/** With headings; without links, lists, mentions and videos. */
	review: boolean;
	/** The most characters; 0 for any number. */
	maxLength: number;
	onChange: (content: EditorContent) => void;
	onLook: (look: Look) => void;
	onQuery: (query: Query | undefined) => void;
	/** Gets the keys that the list of suggestions understands; true takes the key. */
	onQueryKey: (key: string) => boolean;
	onPictures: (files: File[]) => void;
	/** More came in at once than there is room for. */
	onCut: () => void;
}

const FORMATS: readonly Format[] = ['strong', 'em', 'underline'];
/** One letter after ":" is a face of the old kind. */
const QUERY = /(?:^|[\s\ufffc])(?:(@)([\w.-]*)|(:)(\p{L}{2,}))$/u;
/** What is being composed must not change, and keyboards go on a little after they say they have ended. */
const COMPOSED_MS = 50;

const textOf = (doc: Node, from = 0, to = doc.content.size) =>
	doc.textBetween(from, to, '\n', (leaf) => leaf.type.spec.leafText?.(leaf) ?? '');

export class RichText {
	readonly #schema: Schema;
	readonly #options: RichTextOptions;
	readonly #view: EditorView;
	readonly #serializer: DOMSerializer;
	/** The length when nothing was being composed. */
	#settledLength = 0;
	#query: { mark: Query['mark']; from: number; to: number } | undefined;

	/** Takes over an element, and the focus that it may have. */
	constructor(mount: HTMLElement, html: string, options: RichTextOptions) {
		this.#options = options;
		this.#schema = options.review ? reviewSchema : postSchema;
		this.#serializer = DOMSerializer.fromSchema(this.#schema);
		this.#view = new EditorView(
			{ mount },
			{
				state: this.#stateOf(html),
				dispatchTransaction: (transaction) => this.#apply(transaction),
				handleKeyDown: (_, event) => this.#query !== undefined && options.onQueryKey(event.key),
				handlePaste: (_, event) => this.#takePictures(event.clipboardData),
				handleDrop: (_, event) => this.#takePictures(event.dataTransfer),
				transformPastedHTML: (html) => splitLines(parseHtml(html)).innerHTML,
				clipboardTextParser: (text) => new Slice(this.#paragraphs(text), 1, 1),
				handleDOMEvents: {
					beforeinput: (_, event) => this.#deleteWhole(event),
					compositionend: () => void setTimeout(() => this.#settle(), COMPOSED_MS),
					blur: () => this.#setQuery(undefined),
					// A link would lead away from what is being written.
					click: (_, event) => event.preventDefault()
				}
			}
		);
		this.#settledLength = this.#length;
	}

	get #length(): number {
		return textOf(this.#view.state.doc).length;
	}

	#stateOf(html: string): EditorState {
		const body = splitLines(parseHtml(html));
		const doc = SchemaParser.fromSchema(this.#schema).parse(body, { preserveWhitespace: true });
		const format = (name: Format) => toggleMark(this.#schema.marks[name]!);
		const keys = keymap({
			'Mod-z': undo,
			'Mod-y': redo,
			'Shift-Mod-z': redo,
			'Mod-b': format('strong'),
			'Mod-i': format('em'),
			'Mod-u': format('underline'),
			'Shift-Enter': baseKeymap.Enter!
		});
		return EditorState.create({
			doc,
			selection: TextSelection.atEnd(doc),
			plugins: [history(), keys, keymap(baseKeymap)]
		});
	}

	#paragraphs(text: string): Fragment {
		const lines = text.split(/\r\n?|\n/);
		const { paragraph } = this.#schema.nodes;
		return Fragment.from(
			lines.map((line) => paragraph!.create(null, line ? this.#schema.text(line) : null))
		);
	}

	#apply(transaction: Transaction): void {
		this.#view.updateState(this.#view.state.apply(transaction));
		if (transaction.docChanged && !this.#view.composing && this.#cut()) return;
		if (transaction.docChanged) this.#options.onChange(this.content);
		this.#tellLook();
		this.#findQuery();
	}

	#settle(): void {
		if (!this.#view.isDestroyed && !this.#view.composing) this.#cut();
	}

	/** Takes back what has just come in over the limit; what was there before stays. */
	#cut(): boolean {
		const { maxLength } = this.#options;
		const length = this.#length;
		const excess = maxLength ? length - Math.max(maxLength, this.#settledLength) : 0;
		if (excess <= 0) {
			this.#settledLength = length;
			return false;
		}
		const { doc, selection, tr } = this.#view.state;
		const end = selection.from;
		let [start, low] = [end, 0];
		while (low < start) {
			const middle = Math.floor((low + start) / 2);
			if (textOf(doc, middle, end).length > excess) low = middle + 1;
			else start = middle;
		}
		this.#view.dispatch(tr.delete(start, end));
		if (excess > 1) this.#options.onCut();
		return true;
	}

	get content(): EditorContent {
		const { doc } = this.#view.state;
		const text = textOf(doc);
		const isEmpty = !text.trim() && !doc.firstChild?.isAtom && doc.childCount === 1;
		if (isEmpty) return { html: '', text: '' };
		const box = document.implementation.createHTMLDocument().createElement('div');
		const { content } = addLinks(this.#view.state);
		this.#serializer.serializeFragment(content, { document: box.ownerDocument }, box);
		return { html: box.innerHTML, text };
	}

	/** Puts another text in place of this one; nothing is reported. */
	set(html: string): void {
		this.#view.updateState(this.#stateOf(html));
		this.#settledLength = this.#length;
		this.#tellLook();
		this.#setQuery(undefined);
	}

	focus(): void {
		this.#view.focus();
	}

	/** Places the cursor behind as many characters, or selects from there to the end. */
	select(start: number, end = start): void {
		const [from, to] = [this.#placeBehind(start), this.#placeBehind(end)];
		this.#view.dispatch(this.#view.state.tr.setSelection(TextSelection.between(from, to)));
	}

	#placeBehind(offset: number) {
		const { doc } = this.#view.state;
		let [position, high] = [0, doc.content.size];
		while (position < high) {
			const middle = Math.floor((position + high) / 2);
			if (textOf(doc, 0, middle).length < offset) position = middle + 1;
			else high = middle;
		}
		return TextSelection.near(doc.resolve(position), -1).$head;
	}

	toggle(format: Format): void {
		this.#run(toggleMark(this.#schema.marks[format]!));
	}

	/** Makes the line a heading, or plain again. */
	setHeading(level: HeadingLevel | undefined): void {
		const { heading, paragraph } = this.#schema.nodes;
		this.#run(level ? setBlockType(heading!, { level }) : setBlockType(paragraph!));
	}

	#run(command: Command): void {
		command(this.#view.state, this.#view.dispatch);
		this.#view.focus();
	}

	/** Puts a friend in place of the name that is being typed. */
	mention(username: string): void {
		if (!this.#query) return;
		const { from, to } = this.#query;
		const node = this.#schema.nodes.mention!.create({ username });
		const { tr } = this.#view.state;
		tr.replaceWith(from, to, node).insertText(' ', from + node.nodeSize);
		this.#view.dispatch(tr.scrollIntoView());
		this.#view.focus();
	}

	/** At the cursor, or in place of the name that is being typed. */
	insertEmoji(emoji: string): void {
		const { state } = this.#view;
		const { from, to } = this.#query?.mark === ':' ? this.#query : state.selection;
		this.#view.dispatch(state.tr.insertText(emoji, from, to).scrollIntoView());
	}

	closeQuery(): void {
		this.#setQuery(undefined);
	}

	destroy(): void {
		this.#view.destroy();
	}

	#tellLook(): void {
		const { selection, storedMarks, doc } = this.#view.state;
		const { $from, from, to, empty } = selection;
		const formats = FORMATS.filter((name) => {
			const mark = this.#schema.marks[name]!;
			if (!empty) return doc.rangeHasMark(from, to, mark);
			return mark.isInSet(storedMarks ?? $from.marks()) !== undefined;
		});
		this.#options.onLook({ formats, heading: $from.parent.attrs.level });
	}

	#findQuery(): void {
		const { $from, empty } = this.#view.state.selection;
		const before = $from.parent.textBetween(0, $from.parentOffset, undefined, '\ufffc');
		const [, at, friend, colon, emoji] = (empty && QUERY.exec(before)) || [];
		const mark = (at ?? colon) as Query['mark'] | undefined;
		if (!mark || (mark === '@' && !this.#schema.nodes.mention)) return this.#setQuery(undefined);
		const term = friend ?? emoji ?? '';
		const from = $from.pos - term.length - 1;
		this.#query = { mark, from, to: $from.pos };
		const { left, top } = this.#view.coordsAtPos(from);
		this.#options.onQuery({ mark, term, rect: { left, top } });
	}

	#setQuery(query: undefined): void {
		if (!this.#query) return;
		this.#query = query;
		this.#options.onQuery(undefined);
	}

	/** Office programs put a picture of the text beside it: only pictures alone are meant. */
	#takePictures(data: DataTransfer | null): boolean {
		const files = [...(data?.files ?? [])];
		if (files.length === 0 || data?.getData('text/plain')) return false;
		this.#options.onPictures(files);
		return true;
	}

	/** A phone's delete key names no key, and would eat letters of a mention. */
	#deleteWhole(event: InputEvent): boolean {
		const { selection, tr, doc } = this.#view.state;
		if (event.inputType !== 'deleteContentBackward' || !selection.empty) return false;
		const { $from } = selection;
		const atStart = $from.parentOffset === 0 && $from.depth === 1;
		const end = atStart ? $from.before() : $from.pos;
		const node = doc.resolve(end).nodeBefore;
		if (!node?.isAtom || node.isText) return false;
		event.preventDefault();
		this.#view.dispatch(tr.delete(end - node.nodeSize, end));
		return true;
	}
}
