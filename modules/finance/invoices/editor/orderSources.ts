import { companyOption } from '~/shared/customers/pickedCompany'
import { linesOf } from '~/modules/finance/invoices/invoices'
import { knownPrices, type DocumentLine } from '~/modules/finance/services/lines/documentLine'
import type { WholeQuote } from '~/modules/finance/invoices/quotes/quotesData'
import { contactOption, withCurrency, type DocumentForm } from './documentForm'
import { dueByWords, dueDay, type DueTerm } from '~/modules/finance/services/dueTerms'
import type { Extraction } from './extractDocument'

const withIds = (lines: Omit<DocumentLine, 'id'>[]): DocumentLine[] =>
  lines.map((line) => ({ ...line, id: crypto.randomUUID() }))

/** What stays as the customer has it. */
type Held = { hasFixedCurrency: boolean; isOffered: boolean }

/** What is due so many days after it was written is so after the day that was read, and by the terms that were. */
const dueFrom = (term: DueTerm, issued: string | null, terms: string | undefined): Partial<DocumentForm> =>
  term === 'date' || !issued ? {} : (dueByWords(terms, issued) ?? { until: dueDay(term, issued) })

/** Takes over what the document says, with its currency, and leaves the rest as it was typed. A form that keeps its own
 *  currency takes no amounts in another one. */
export function withExtraction(
  former: DocumentForm,
  { fields, lineItems }: Extraction,
  { hasFixedCurrency, isOffered }: Held,
): DocumentForm {
  const { title, tax_rate, discount_type, discount_amount, issue_date, due_date, terms, payment_terms, notes } = fields
  const { currency = former.currency } = fields
  const isForeign = hasFixedCurrency && currency !== former.currency
  const form = isForeign ? former : withCurrency(former, currency)
  const lines = lineItems.map((line) => ({
    ...line,
    unit_price: isForeign ? null : line.unit_price,
    ...(fields.currency && { prices: { [currency]: line.unit_price } }),
  }))
  const hasDiscount = discount_amount !== undefined && !(isForeign && discount_type === 'amount')
  const issued = (!isOffered && issue_date) || form.issued
  return {
    ...form,
    title: title ?? form.title,
    taxRate: tax_rate ?? form.taxRate,
    discount: hasDiscount ? { type: discount_type ?? form.discount.type, value: discount_amount } : form.discount,
    issued,
    ...(due_date ? { until: due_date, term: 'date' } : dueFrom(form.term, issued, payment_terms)),
    terms: terms ?? payment_terms ?? form.terms,
    notes: notes ?? form.notes,
    lines: lines.length > 0 ? withIds(lines) : form.lines,
  }
}

/** The same from a quote, with the currency of its prices and the company that made it. Without lines it keeps those that were typed. */
export function withQuote(former: DocumentForm, quote: WholeQuote): DocumentForm {
  const form = withCurrency(former, quote.currency ?? former.currency)
  const lines = knownPrices(linesOf(quote.items), form.currency)
  return {
    ...form,
    company: companyOption(quote.company),
    contact: contactOption(quote.contact),
    dealId: quote.deal_id ?? form.dealId,
    entityId: quote.entity_id ?? form.entityId,
    title: quote.title || form.title,
    terms: quote.terms || form.terms,
    notes: quote.notes || form.notes,
    taxRate: quote.tax_rate ?? form.taxRate,
    discount: quote.discount_amount
      ? { type: quote.discount_type === 'percent' ? 'percent' : 'amount', value: quote.discount_amount }
      : form.discount,
    lines: lines.length > 0 ? withIds(lines) : form.lines,
  }
}
