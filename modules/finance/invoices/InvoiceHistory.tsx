import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { statusLooks } from './invoices'
import { invoiceQuery } from './invoicesData'

/** Beside an invoice: who did what with it. */
export function InvoiceHistory({ recordId }: PartProps) {
  const { t } = useTranslation('finance')
  const { data: invoice } = useQuery(invoiceQuery(useWorkspaceId(), recordId))
  return (
    <SideCard title={t('sales.history', 'History')}>
      <RecordTimeline kind="invoice" recordId={recordId} states={statusLooks} currency={invoice?.currency} />
    </SideCard>
  )
}
