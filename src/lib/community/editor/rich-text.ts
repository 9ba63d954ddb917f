/** Rich-text editor based on ProseMirror. Loaded on demand. */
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
import { createVideo } from '#lib/comics/talk/post-html.ts';
import type { EditorContent } from '#lib/comics/talk/posting.ts';
import { addLinks } from './links.ts';
import { markLineBreaks, splitLines } from './line-breaks.ts';
import { postSchema, reviewSchema } from './schema.ts';

export type Format = 'strong' | 'em' | 'underline';
export type HeadingLevel = 1 | 2 | 3;

/** Formatting at the cursor. */
export interface Look {
	formats: readonly Format[];
	heading?: HeadingLevel;
}

/** The word being typed after "@" or ":", with its position on the screen. */
export interface Query {
	mark: '@' | ':';
	term: string;
	rect: Pick<DOMRect, 'left' | 'top' | 'bottom'>;
}

export interface RichTextOptions {
	/** Supports headings, but no links, lists, mentions and videos. */
	review: boolean;
	/** Maximum number of characters; 0 for no limit. */
	maxLength: number;
	onChange: (content: EditorContent) => void;
	onLook: (look: Look) => void;
	onQuery: (query: Query | undefined) => void;
	/** Passes keys to the autocomplete list. Returning true means that the key was used. */
	onQueryKey: (key: string) => boolean;
	onPictures: (files: File[]) => void;
	/** Called when pasted text exceeds the maximum length. */
	onCut: () => void;
}

const FORMATS: readonly Format[] = ['strong', 'em', 'underline'];
/**
 * Word after "@" or ":" before the cursor. A single letter after ":" is ignored, because it may be an
 * emoticon like ":D".
 */
const QUERY = /(?:^|[\s\ufffc])(?:(@)([\w.-]*)|(:)(\p{L}{2,}))$/u;
/** IME keyboards still edit the text for a few ms after `compositionend`. */
const COMPOSED_MS = 50;

const textOf = (doc: Node, from = 0, to = doc.content.size) =>
	doc.textBetween(from, to, '\n', (leaf) => leaf.type.spec.leafText?.(leaf) ?? '');

export class RichText {
	readonly #schema: Schema;
	readonly #options: RichTextOptions;
	readonly #view: EditorView;
	readonly #serializer: DOMSerializer;
	/** Text length after the last completed IME composition. */
	#settledLength = 0;
	#query: { mark: Query['mark']; from: number; to: number } | undefined;

	/** Takes over the element, including its focus. */
	constructor(mount: HTMLElement, html: string, options: RichTextOptions) {
		this.#options = options;
		this.#schema = options.review ? reviewSchema : postSchema;
		this.#serializer = DOMSerializer.fromSchema(this.#schema);
		this.#view = new EditorView(
			{ mount },
			{
				state: this.#stateOf(html),
				nodeViews: { video: ({ attrs }) => ({ dom: createVideo(attrs.src) }) },
				dispatchTransaction: (transaction) => this.#apply(transaction),
				handleKeyDown: (_, event) => this.#query !== undefined && options.onQueryKey(event.key),
				handlePaste: (_, event) => this.#takePictures(event.clipboardData),
				handleDrop: (_, event) => this.#takePictures(event.dataTransfer),
				transformPastedHTML: (html) => {
					const marked = markLineBreaks(parseHtml(html)).innerHTML;
					// Within a block, the parser adds a paragraph around text without one. Content copied from an
					// editor has its paragraphs already, and a single mention must stay in its line.
					return marked.includes('data-pm-slice') ? marked : `<div>${marked}</div>`;
				},
				transformPasted: ({ content, openStart, openEnd }) =>
					new Slice(splitLines(content), openStart, openEnd),
				clipboardTextParser: (text) => new Slice(this.#paragraphs(text), 1, 1),
				handleDOMEvents: {
					beforeinput: (_, event) => this.#deleteWhole(event),
					compositionend: () => void setTimeout(() => this.#settle(), COMPOSED_MS),
					blur: () => this.#setQuery(undefined),
					// Prevents links in the text from being opened.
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
		const body = markLineBreaks(parseHtml(html));
		const parsed = SchemaParser.fromSchema(this.#schema).parse(body, { preserveWhitespace: true });
		const doc = parsed.copy(splitLines(parsed.content));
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

	/** Removes inserted text that exceeds the maximum length. Existing text is kept. */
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

	/** Replaces the content without calling `onChange`. */
	set(html: string): void {
		this.#view.updateState(this.#stateOf(html));
		this.#settledLength = this.#length;
		this.#tellLook();
		this.#setQuery(undefined);
	}

	focus(): void {
		this.#view.focus();
	}

	/** Sets the selection by character offsets. */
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

	/** Changes the current line to a heading, or to a paragraph if `level` is undefined. */
	setHeading(level: HeadingLevel | undefined): void {
		const { heading, paragraph } = this.#schema.nodes;
		this.#run(level ? setBlockType(heading!, { level }) : setBlockType(paragraph!));
	}

	#run(command: Command): void {
		this.#endComposition();
		command(this.#view.state, this.#view.dispatch);
		this.#view.focus();
	}

	/** IME keyboards would insert the word that is being composed again after a change to the text. */
	#endComposition(): void {
		if (!this.#view.composing) return;
		this.#view.dom.blur();
		this.#view.focus();
	}

	/** Replaces the typed name by a mention. */
	mention(username: string): void {
		if (!this.#query) return;
		const { from, to } = this.#query;
		this.#endComposition();
		const node = this.#schema.nodes.mention!.create({ username });
		const { tr } = this.#view.state;
		tr.replaceWith(from, to, node).insertText(' ', from + node.nodeSize);
		this.#view.dispatch(tr.scrollIntoView());
		this.#view.focus();
	}

	/** Inserts an emoji at the cursor, or replaces the typed name. */
	insertEmoji(emoji: string): void {
		const { from, to } = this.#query?.mark === ':' ? this.#query : this.#view.state.selection;
		this.#endComposition();
		this.#view.dispatch(this.#view.state.tr.insertText(emoji, from, to).scrollIntoView());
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
		this.#options.onQuery({ mark, term, rect: this.#view.coordsAtPos(from) });
	}

	#setQuery(query: undefined): void {
		if (!this.#query) return;
		this.#query = query;
		this.#options.onQuery(undefined);
	}

	/** Office programs add a picture of copied text to the clipboard, which must be ignored. */
	#takePictures(data: DataTransfer | null): boolean {
		const files = [...(data?.files ?? [])];
		if (files.length === 0 || data?.getData('text/plain')) return false;
		this.#options.onPictures(files);
		return true;
	}

	/**
	 * Android keyboards send no key name for Backspace, so ProseMirror wouldn't delete a mention as a
	 * whole.
	 */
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
