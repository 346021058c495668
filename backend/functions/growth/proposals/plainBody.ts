import {
  company,
  contact,
  footBelow,
  head,
  hero,
  items,
  parties,
  party,
  prose,
  section,
  terms,
  totals,
} from '~/packages/core/documents/bodyParts'

export type Section = { heading: string; text: string }

const escaped = (text: string) =>
  text.replace(/[&<>{}]/g, (sign) => `&#${sign.charCodeAt(0)};`).replace(/\r?\n/g, '<br>')

const kinds: Partial<Record<string, string>> = {
  quote: 'Quotation',
  purchase_order: 'Purchase order',
  nda: 'Agreement',
}
const hasItems = new Set(['proposal', 'quote', 'invoice', 'receipt', 'estimate', 'purchase_order', 'order_form'])

/** A document around some texts, in the language of templates: customer, items and amounts are filled when it is drawn. */
export function bodyAround(documentType: string, sections: Section[]): string {
  const word = documentType.replaceAll('_', ' ')
  const kind = kinds[documentType] ?? word.charAt(0).toUpperCase() + word.slice(1)
  const body = [
    head(kind, 'No. ', { dated: true }),
    hero,
    parties(party('Prepared for', contact), party('Prepared by', company)),
    ...sections.map(({ heading, text }) => section(escaped(heading), `<div class="prose">${escaped(text)}</div>`)),
    hasItems.has(documentType) ? section('What it costs', items + totals) : '',
    prose('Notes', 'document.notes'),
    terms,
  ].join('\n')
  return `${body}\n${footBelow(body)}`
}
