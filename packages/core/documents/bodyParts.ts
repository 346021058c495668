import { companyFacts, footTexts } from './companyFacts'

// Of these the bodies of documents are made, in the language of templates.

/** Keeps what it encloses only where the value is there. */
export const when = (path: string, content: string) => `{{#if ${path}}}${content}{{/if}}`
export const filled = (path: string, before: string, after: string) => when(path, `${before}{{${path}}}${after}`)
export const line = (path: string, prefix = '', look = 'value') =>
  filled(path, `<div class="${look}">${prefix}`, '</div>')

export const logo = when('brand.logo_url', `<img class="logo" src="{{brand.logo_url}}" alt="{{company.legal_name}}">`)
export const brand = `<div class="brand">${logo}<div class="brand-name">{{company.legal_name}}</div></div>`

export const head = (kicker: string, prefix: string, { accent = '', dated = false, more = '' } = {}) =>
  `<header class="head">${brand}<div class="doc-id"><div class="kicker${accent}">${kicker}</div>${line('document.number', prefix, 'doc-no')}${dated ? line('document.date', '', 'doc-date') : ''}${more}</div></header>`

const title = filled('document.title', '<h1 class="doc-title">', '</h1>')
const subtitle = filled('document.subtitle', '<p class="doc-sub">', '</p>')
export const hero = `<div class="hero">${title}${subtitle}</div>`

export const contact = `<div class="value strong">{{contact.full_name}}</div>${line('contact.company_name')}${line('contact.company_address')}${line('contact.email')}${line('contact.vat_number', 'VAT ', 'value muted')}`
export const company = `<div class="value strong">{{company.legal_name}}</div>${line('company.address')}${line('company.email')}${line('company.phone')}${line('company.vat_number', 'VAT ', 'value muted')}`
export const party = (label: string, content: string) =>
  `<div class="party"><div class="label">${label}</div>${content}</div>`
export const parties = (...both: string[]) => `<div class="parties">${both.join('')}</div>`

export const item = `<td><div class="item-name">{{name}}</div>${filled('description', '<div class="item-desc">', '</div>')}</td>`
export const items = `<table class="items"><thead><tr><th class="ta-l">Item</th><th class="ta-c">Qty</th><th class="ta-r">Unit price</th><th class="ta-r">Amount</th></tr></thead><tbody>{{#items}}<tr>${item}<td class="ta-c">{{quantity}}</td><td class="ta-r">{{unit_price}}</td><td class="ta-r">{{total}}</td></tr>{{/items}}</tbody></table>`

export const sum = (label: string, path: string) =>
  `<div class="total-row"><span>${label}</span><span>{{${path}}}</span></div>`
export const taxRows = (label: string) =>
  `{{#taxes}}${sum(`${label}${when('percent', ` ({{percent}}%${filled('amount', ' of ', '')})`)}`, 'tax')}{{/taxes}}`
export const lessRow = (label: string, path: string) =>
  when(path, `<div class="total-row"><span>${label}</span><span>−{{${path}}}</span></div>`)
const discountRow = lessRow(`Discount${filled('pricing.discount_rate', ' (', '%)')}`, 'pricing.discount')
export const totalsWith = (more = '', after = '') =>
  `<div class="totals">${sum('Subtotal', 'pricing.subtotal')}${discountRow}${taxRows('Tax')}${more}<div class="total-row grand"><span>Total</span><span>{{pricing.total}}</span></div>${after}</div>`
export const totals = totalsWith()

export const section = (name: string, content: string) =>
  `<section class="section">${name && `<h2 class="section-title">${name}</h2>`}${content}</section>`
export const prose = (name: string, path: string) => when(path, section(name, `<div class="prose">{{${path}}}</div>`))
export const terms = when('document.terms', section('Terms', '<div class="terms">{{document.terms}}</div>'))

const footFact = (path: string) => filled(path, '<span class="dot">·</span>', '')
/** The end of a paper, below what it says of the company further up. */
export function footBelow(paper: string): string {
  const facts = companyFacts.filter(({ path }) => !paper.includes(`{{${path}}}`))
  const more = facts
    .map(({ path, before }) => filled(path, `<span><span class="dot">·</span>${before}`, '</span>'))
    .join('')
  const texts = footTexts.map(({ path, before }) => line(path, before, 'foot-text')).join('')
  return `<footer class="foot">{{company.legal_name}}${['email', 'phone', 'website'].map((name) => footFact(`company.${name}`)).join('')}<div class="foot-facts">${more}</div>${texts}</footer>`
}
