import type { Translate } from '~/packages/core/translations'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { ListState } from '~/shared/records/recordList'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { nameCurrencies } from '~/packages/core/files/nameCurrencies'
import { writeQuoted } from '~/packages/core/files/csvText'
import { plainCoins } from '~/packages/core/coins'
import { invoiceLook } from './invoices'
import { findInvoices, type ListedInvoice } from './invoicesData'
import { invoiceSourceBadge } from './invoiceSource'
import type { SalesKind } from './place'
import { quoteState, quoteStates } from './quotes/quotes'
import { findQuotes, type ListedQuote } from './quotes/quotesData'

type Wanted = { workspaceId: string; today: string; state: ListState; seller: string | null }

const customerOf = ({ company, contact }: Pick<ListedInvoice | ListedQuote, 'company' | 'contact'>) =>
  company?.name ?? contact?.full_name ?? ''
const amountOf = ({ total, currency }: Pick<ListedInvoice, 'total' | 'currency'>) =>
  plainCoins(total ?? 0, currency ?? 'USD')

async function invoiceRows(wanted: Wanted, t: Translate): Promise<string[][]> {
  const invoices = await fetchAllRows(() => findInvoices(wanted, wanted.state.sort))
  const statusOf = (invoice: ListedInvoice) => {
    const { label } = invoiceLook(invoice, wanted.today)
    return t(label.key, label.english)
  }
  return nameCurrencies(
    [
      [
        t('finance:sales.docNumberHeader', '{{doc}} #', { doc: t('nav:invoice', 'Invoice') }),
        t('finance:recurringInvoiceManager.table.customer', 'Customer'),
        t('finance:sales.issueDate', 'Issue Date'),
        t('finance:sales.dueDate', 'Due Date'),
        t('finance:bankReconciliation.columns.amount', 'Amount'),
        t('finance:vendorManagementPage.status', 'Status'),
        t('finance:sales.source', 'Source'),
      ],
      ...invoices.map((invoice) => [
        invoice.invoice_number ?? '',
        customerOf(invoice),
        invoice.issue_date ?? '',
        invoice.due_date ?? '',
        amountOf(invoice),
        statusOf(invoice),
        invoiceSourceBadge(invoice, t).label,
      ]),
    ],
    invoices.map(({ currency }) => currency),
    t('sales:currency', 'Currency'),
  )
}

async function quoteRows(wanted: Wanted, t: Translate): Promise<string[][]> {
  const quotes = await fetchAllRows(() => findQuotes(wanted, wanted.state.sort))
  const statusOf = (quote: ListedQuote) => {
    const state = quoteState(quote, wanted.today)
    return state ? t(quoteStates[state].label.key, quoteStates[state].label.english) : quote.status
  }
  return nameCurrencies(
    [
      [
        t('finance:sales.docNumberHeader', '{{doc}} #', { doc: t('nav:quote', 'Quote') }),
        t('finance:recurringInvoiceManager.table.customer', 'Customer'),
        t('finance:sales.title', 'Title'),
        t('finance:sales.issueDate', 'Issue Date'),
        t('finance:sales.expiry', 'Expiry'),
        t('finance:bankReconciliation.columns.amount', 'Amount'),
        t('finance:vendorManagementPage.status', 'Status'),
      ],
      ...quotes.map((quote) => [
        quote.quote_number ?? '',
        customerOf(quote),
        quote.title ?? '',
        quote.issue_date ?? '',
        quote.expiry_date ?? '',
        amountOf(quote),
        statusOf(quote),
      ]),
    ],
    quotes.map(({ currency }) => currency),
    t('sales:currency', 'Currency'),
  )
}

/** Saves all documents that a list shows, over all its pages. */
export async function exportDocuments(kind: SalesKind, wanted: Wanted, t: Translate): Promise<void> {
  const rows = await (kind === 'invoice' ? invoiceRows : quoteRows)(wanted, t)
  const file = new Blob(['\uFEFF', writeQuoted(rows)], { type: 'text/csv;charset=utf-8;' })
  await saveBlobToDevice(file, `${kind}s_${wanted.today}.csv`)
}
