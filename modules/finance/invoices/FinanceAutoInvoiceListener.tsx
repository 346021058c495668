import { useAutoInvoiceListener } from './useAutoInvoiceListener'

/** Drafts invoices from what is won and signed, as long as somebody is signed in. */
export function FinanceAutoInvoiceListener() {
  useAutoInvoiceListener()
  return null
}
