import createDOMPurify from 'dompurify';

const purify = createDOMPurify(window);
purify.addHook('afterSanitizeAttributes', (node) => {
	if (node.tagName !== 'A') return;
	node.setAttribute('target', '_blank');
	node.setAttribute('rel', 'noopener noreferrer');
});

/**
 * Foreign markup, reduced to text with simple emphasis, lists and web links. Classes don't come
 * along: those of the app could draw a false screen.
 */
export function sanitizeHtml(html: string | null | undefined): string {
	return purify.sanitize(html ?? '', {
		ALLOWED_TAGS: ['b', 'strong', 'i', 'em', 'u', 's', 'br', 'p', 'span', 'a', 'ul', 'ol', 'li'],
		ALLOWED_ATTR: ['href'],
		ALLOWED_URI_REGEXP: /^https?:/i
	});
}
