import { useLocation } from 'react-router'
import { invoiceLists } from './invoices'
import { quoteLists } from './quotes/quotes'

export type SalesKind = 'invoice' | 'quote'

/** Whether the person looks at invoices and quotes among the customers or among the books, and where these stand there. */
export function useSalesPlace() {
  const isFinance = useLocation().pathname.startsWith('/ops/finance')
  const place = isFinance ? 'finance' : 'customers'
  const lists = { invoice: invoiceLists[place], quote: quoteLists[place] }
  return {
    isFinance,
    lists,
    addressOf: (kind: SalesKind, id: string) => `${lists[kind].href}/${id}`,
    editorOf: (kind: SalesKind, id?: string) => `${lists[kind].href}/${id ? `${id}/edit` : 'new'}`,
  }
}
