import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useCompany } from '~/modules/growth/services/useCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { DueDate, InvoiceAmount, InvoiceBadge } from './InvoiceCells'
import { invoiceLists } from './invoices'
import { companyInvoicesQuery } from './invoicesData'

/** On the page of a company: what was invoiced to it last. */
export function CompanyInvoices({ recordId }: PartProps) {
  const { t } = useTranslation('sales')
  const { company } = useCompany(recordId)
  const { data } = useQuery(companyInvoicesQuery(useWorkspaceId(), recordId))
  if (!data?.count) return null
  return (
    <SideCard title={t('invoices.title', 'Invoices')} count={data.count}>
      {data.rows.map((invoice) => (
        <Link
          key={invoice.id}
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
      ))}
      {data.count > data.rows.length && company && (
        <Link
          to={`${invoiceLists.customers.href}?q=${encodeURIComponent(company.name)}`}
          className="mt-2 inline-block text-sm text-primary-text hover:underline"
        >
          {t('invoices.showAll', 'Show all invoices')}
        </Link>
      )}
    </SideCard>
  )
}
