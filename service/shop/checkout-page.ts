import type { Checkout } from './model.ts';

const euro = new Intl.NumberFormat('it', { style: 'currency', currency: 'EUR' });
const methods = { stripe: 'Carta che termina con 4242', paypal: 'PayPal' };

const escape = (text: string) => text.replace(/[&<>"']/g, (letter) => `&#${letter.charCodeAt(0)};`);

const page = (title: string, body: string) => `<!doctype html>
<html lang="it">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
	:root { color-scheme: dark; font: 16px/1.5 system-ui, sans-serif }
	body { display: grid; min-height: 100dvh; margin: 0; place-items: center;
		color: #f5f3ff; background: linear-gradient(#2b2466, #0c0b1a 70%) }
	main { box-sizing: border-box; width: min(100% - 32px, 400px); padding: 28px;
		border-radius: 24px; background: #ffffff0f }
	p { margin: 0; color: #aaa6c8 }
	h1 { margin: 4px 0; font-size: 20px }
	strong { display: block; margin: 20px 0 4px; font-size: 40px; line-height: 1.2 }
	form { display: grid; gap: 12px; margin-top: 28px }
	button, a { padding: 14px; border: 0; border-radius: 99px; font: inherit; font-weight: 600;
		text-align: center; text-decoration: none; cursor: pointer; color: #f5f3ff;
		background: #ffffff1c }
	.pay { background: linear-gradient(#8f7cf6, #5b4bd0) }
	a { display: block; margin-top: 28px }
</style>
<main>${body}</main>
</html>`;

export function askPage({ _id, title, price, gateway }: Checkout): string {
	return page(
		'Pagamento',
		`<p>Vorlan</p>
<h1>${escape(title)}</h1>
<strong>${euro.format(price)}</strong>
<p>${methods[gateway]}</p>
<form method="post" enctype="text/plain">
	<button class="pay" formaction="/checkout/${_id}/pay">Paga</button>
	<button formaction="/checkout/${_id}/refuse">Prova con una carta scoperta</button>
	<button formaction="/checkout/${_id}/cancel">Annulla</button>
</form>`
	);
}

const outcomes = {
	paid: ['Pagamento riuscito', 'Grazie! Ora puoi tornare all’app.'],
	refused: ['Pagamento rifiutato', 'La tua banca non lo ha autorizzato.'],
	cancelled: ['Pagamento annullato', 'Non ti abbiamo addebitato nulla.']
} as const;

/** Page with the payment's result, which closes its window or returns to the app. */
export function donePage({ status, returnTo }: Checkout): string {
	const [title, text] = outcomes[status === 'refused' || status === 'cancelled' ? status : 'paid'];
	const back = escape(returnTo);
	return page(
		title,
		`<h1>${title}</h1>
<p>${text}</p>
${back && `<a href="${back}">Torna all’app</a>`}
<script>
	window.close();
	const link = document.querySelector('a');
	if (link) setTimeout(() => location.replace(link.href), 1200);
</script>`
	);
}
