export type Section = { heading: string; text: string }

const escaped = (text: string) =>
  text.replace(/[&<>{}]/g, (sign) => `&#${sign.charCodeAt(0)};`).replace(/\r?\n/g, '<br>')

const section = (heading: string, content: string) =>
  `<section class="section"><h2 class="section-title">${heading}</h2>${content}</section>`

const kinds: Partial<Record<string, string>> = {
  quote: 'Quotation',
  purchase_order: 'Purchase order',
  nda: 'Agreement',
}
const hasItems = new Set(['proposal', 'quote', 'invoice', 'receipt', 'estimate', 'purchase_order', 'order_form'])

const items = `<table class="items"><thead><tr><th class="ta-l">Item</th><th class="ta-c">Qty</th><th class="ta-r">Unit price</th><th class="ta-r">Amount</th></tr></thead><tbody>{{#items}}<tr><td><div class="item-name">{{name}}</div>{{#if description}}<div class="item-desc">{{description}}</div>{{/if}}</td><td class="ta-c">{{quantity}}</td><td class="ta-r">{{unit_price}}</td><td class="ta-r">{{total}}</td></tr>{{/items}}</tbody></table>
<div class="totals"><div class="total-row"><span>Subtotal</span><span>{{pricing.subtotal}}</span></div>{{#if pricing.discount}}<div class="total-row"><span>Discount</span><span>−{{pricing.discount}}</span></div>{{/if}}{{#taxes}}<div class="total-row"><span>Tax{{#if percent}} ({{percent}}%{{#if amount}} of {{amount}}{{/if}}){{/if}}</span><span>{{tax}}</span></div>{{/taxes}}<div class="total-row grand"><span>Total</span><span>{{pricing.total}}</span></div></div>`

/** A document around some texts, in the language of templates: customer, items and amounts are filled when it is drawn. */
export function bodyAround(documentType: string, sections: Section[]): string {
  const word = documentType.replaceAll('_', ' ')
  const kind = kinds[documentType] ?? word.charAt(0).toUpperCase() + word.slice(1)
  return [
    `<header class="head"><div class="brand">{{#if brand.logo_url}}<img class="logo" src="{{brand.logo_url}}" alt="{{company.legal_name}}">{{/if}}<div class="brand-name">{{company.legal_name}}</div></div><div class="doc-id"><div class="kicker">${kind}</div>{{#if document.date}}<div class="doc-date">{{document.date}}</div>{{/if}}</div></header>`,
    '<div class="hero"><h1 class="doc-title">{{document.title}}</h1></div>',
    '<div class="parties"><div class="party"><div class="label">Prepared for</div><div class="value strong">{{contact.full_name}}</div>{{#if contact.company_name}}<div class="value">{{contact.company_name}}</div>{{/if}}</div><div class="party"><div class="label">Prepared by</div><div class="value strong">{{company.legal_name}}</div>{{#if company.email}}<div class="value">{{company.email}}</div>{{/if}}</div></div>',
    ...sections.map(({ heading, text }) => section(escaped(heading), `<div class="prose">${escaped(text)}</div>`)),
    hasItems.has(documentType) ? section('What it costs', items) : '',
    `{{#if document.notes}}${section('Notes', '<div class="prose">{{document.notes}}</div>')}{{/if}}`,
    `{{#if document.terms}}${section('Terms', '<div class="terms">{{document.terms}}</div>')}{{/if}}`,
    '<footer class="foot">{{company.legal_name}}{{#if company.email}}<span class="dot">·</span>{{company.email}}{{/if}}</footer>',
  ]
    .filter(Boolean)
    .join('\n')
}
