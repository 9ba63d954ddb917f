/**
 * ESLint rule for the layers of `src/lib`: a folder imports only from lower layers, features don't import
 * each other, and only routes and hooks import the shell.
 */
import { dirname, relative, resolve } from 'node:path';

const LIB = resolve(import.meta.dirname, '../src/lib');
const BASE = ['platform', 'core', 'kit', 'comics'];
const FEATURE = BASE.length;
const SHELL = FEATURE + 1;

/** @param {string} folder */
function layerOf(folder) {
	const layer = BASE.indexOf(folder);
	if (layer >= 0) return layer;
	return folder === 'shell' ? SHELL : FEATURE;
}

/**
 * Returns the folder in src/lib that contains a file; undefined for files outside src/lib.
 * @param {string} file
 */
function folderOf(file) {
	const [folder = ''] = relative(LIB, file).split(/[\\/]/);
	return folder === '..' ? undefined : folder;
}

/** @type {import('eslint').Rule.RuleModule} */
export const layers = {
	create(context) {
		const from = folderOf(context.filename);
		if (!from) return {};

		/** @param {import('estree').Expression | null | undefined} source */
		const check = (source) => {
			if (source?.type !== 'Literal' || typeof source.value !== 'string') return;
			const name = source.value;
			const isRelative = name.startsWith('.');
			if (!isRelative && !name.startsWith('#lib/')) return;
			const file = isRelative
				? resolve(dirname(context.filename), name)
				: resolve(LIB, name.slice('#lib/'.length));
			const to = folderOf(file);
			if (!to || to === from || layerOf(to) < layerOf(from)) return;
			const message = `"${from}" must not import from "${to}": see scripts/layers.js.`;
			context.report({ node: source, message });
		};

		return {
			ImportDeclaration: (node) => check(node.source),
			ExportNamedDeclaration: (node) => check(node.source),
			ExportAllDeclaration: (node) => check(node.source),
			ImportExpression: (node) => check(node.source),
			'MemberExpression[object.type="MetaProperty"][property.name="glob"]'(
				/** @type {import('estree').Node} */ node
			) {
				context.report({
					node,
					message: 'Glob imports bypass the check of the layers: import the files by name.'
				});
			}
		};
	}
};
