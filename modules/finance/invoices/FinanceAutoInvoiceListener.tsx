import { useAutoInvoiceListener } from './useAutoInvoiceListener'

/** Tells of invoices that were drafted from what is won and signed. */
export function FinanceAutoInvoiceListener() {
  useAutoInvoiceListener()
  return null
}
