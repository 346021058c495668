/*
 * Loads the orders of a sale, lets receiptOf work out what the receipt says, and draws that with
 * the paper and template from finance. The hook only gathers its tools while rendering; the
 * function it returns does the work, and reads the orders anew at each call. It gives back the
 * page with its number, which the mail dialog needs for the PDF.
 */
import { usePaper, useReadPaperTemplate } from '~/modules/finance/services/invoiceDocument'
import type { Venue } from '~/modules/retail/services/venue'
import { zoneOf } from '~/modules/retail/services/venueDay'
import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { languageOfReader } from '~/packages/core/languages/languageFor'
import { letterIn } from '~/packages/core/languages/letterIn'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { backendClient } from '~/packages/db/backendClient'
import { receiptOf } from './receipt'

/** Draws the receipt of a sale as a page, by the template of the company that sold it. */
export function useReceipt(venue: Pick<Venue, 'entityId' | 'timezone'>) {
  // Both hooks must run during render, since the async function below is called later, from
  // events, where hooks cannot be.
  const paper = usePaper()
  const withTemplate = useReadPaperTemplate()
  /** In the language of the shop, unless the customer has another one. */
  return async (saleId: string, wishes = languageOfReader(null)) => {
    const { language, t, money } = letterIn(wishes)
    // receiptOf translates without waiting, so the texts of this language have to be loaded before
    // it runs.
    await textsHere(language, 'letters')
    // One sale may hold several orders. Sorted by number, the first one gives the currency and the
    // date, and the receipt's number reads like "7, 8".
    const { data: orders } = await backendClient
      .from('epos_orders')
      .select(
        `order_number, currency, total, discount_amount, tip_amount, taxes, customer_name, completed_at,
         items:epos_order_items(name, quantity, total, sort_order), payments:epos_payments(payment_method, amount, status)`,
      )
      .eq('sale_id', saleId)
      .order('order_number')
      .order('sort_order', { referencedTable: 'items' })
      .throwOnError()
    const sale = receiptOf(orders, (amount) => money(amount, orders[0]?.currency ?? 'EUR'), t)
    const { number, currency, items, taxes, total, paidBy } = sale
    const customer = orders.find(({ customer_name }) => customer_name)?.customer_name
    // The day is that of the venue: a sale at 23:30 UTC bears the next date where clocks are two
    // hours ahead.
    const soldAt = orders[0]?.completed_at
    // The discount is already among the items, so it stays null here and the subtotal equals the
    // total.
    const records = paper(
      {
        type: 'receipt',
        language,
        number,
        title: null,
        issue_date: soldAt ? dateToZonedWallTime(new Date(soldAt), zoneOf(venue)).date : null,
        until: null,
        currency,
        items,
        subtotal: total,
        discount: null,
        tax_amount: null,
        tax_rate: null,
        total,
        terms: null,
        notes: null,
        company: null,
        contact: customer ? { full_name: customer, email: null, phone: null, job_title: null, address: null } : null,
      },
      venue.entityId ?? null,
    )
    const document = { ...records.document, payment_method: paidBy }
    // What customers are told of late payments is nothing for those who have paid.
    const defaults = { ...records.defaults, legal_disclaimer: undefined }
    // The taxes by rate come after the spread, so they replace any that the records hold.
    const [drawn, html] = await withTemplate({ ...records, taxes, document, defaults })
    const { drawPrintablePage } = await import('~/shared/documents/drawDocument')
    return { number, page: drawPrintablePage(drawn, html) }
  }
}
