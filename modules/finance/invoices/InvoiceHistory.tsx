import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'

/** Beside an invoice: who did what with it. */
export function InvoiceHistory({ recordId }: PartProps) {
  const { t } = useTranslation('finance')
  return (
    <SideCard title={t('sales.history', 'History')}>
      <RecordTimeline kind="invoice" recordId={recordId} />
    </SideCard>
  )
}
