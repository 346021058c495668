import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate } from 'react-router'
import { useCompany } from '~/shared/customers/useCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { InvoiceLine } from './InvoiceLine'
import { invoiceLists } from './invoices'
import { recordInvoicesQuery } from './invoicesData'
import { useInvoiceRights } from './useInvoiceRights'

/** On the page of a company: what was invoiced to it last. */
export function CompanyInvoices({ recordId }: PartProps) {
  const { t } = useTranslation('sales')
  const { company } = useCompany(recordId)
  const { data } = useQuery(recordInvoicesQuery(useWorkspaceId(), 'company_id', recordId))
  if (!data?.count) return null
  return (
    <SideCard title={t('invoices.title', 'Invoices')} count={data.count}>
      {data.rows.map((invoice) => (
        <InvoiceLine key={invoice.id} invoice={invoice} />
      ))}
      {data.count > data.rows.length && company && (
        <Link
          to={`${invoiceLists.customers.href}?q=${encodeURIComponent(company.name)}`}
          className="touch-target relative mt-2 inline-block text-sm text-primary-text hover:underline"
        >
          {t('invoices.showAll', 'Show all invoices')}
        </Link>
      )}
    </SideCard>
  )
}

/** On the page of a deal: what was billed for it. */
export function DealInvoices({ recordId }: PartProps) {
  const { t } = useTranslation('sales')
  const navigate = useNavigate()
  const { canEdit } = useInvoiceRights()
  const { data } = useQuery(recordInvoicesQuery(useWorkspaceId(), 'deal_id', recordId))
  const write = () => void navigate(`${invoiceLists.customers.href}/new?deal=${recordId}`)
  if (!data?.count && !canEdit) return null
  return (
    <SideCard
      title={t('invoices.title', 'Invoices')}
      count={data?.count ?? 0}
      add={canEdit ? { label: t('invoices.newTitle', 'New Invoice'), onClick: write } : undefined}
    >
      {data?.rows.map((invoice) => (
        <InvoiceLine key={invoice.id} invoice={invoice} />
      ))}
    </SideCard>
  )
}
