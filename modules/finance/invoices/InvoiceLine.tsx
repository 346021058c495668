import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { DueDate, InvoiceAmount, InvoiceBadge } from './InvoiceCells'
import { invoiceLists } from './invoices'
import type { BriefInvoice } from './invoicesData'

/** An invoice at the side of another record. */
export function InvoiceLine({ invoice }: { invoice: BriefInvoice }) {
  const { t } = useTranslation('sales')
  return (
    <Link
      to={`${invoiceLists.customers.href}/${invoice.id}`}
      className="-mx-2 mt-1 block rounded-sm px-2 py-1 hover:bg-hover"
    >
      <span className="flex items-baseline gap-2 text-sm">
        <span className="min-w-0 flex-1 truncate font-medium">
          {invoice.invoice_number ?? t('invoices.unnumbered', 'Draft')}
        </span>
        <InvoiceAmount invoice={invoice} />
      </span>
      <span className="mt-0.5 flex items-center gap-2 text-xs">
        <InvoiceBadge invoice={invoice} />
        <DueDate invoice={invoice} />
      </span>
    </Link>
  )
}
