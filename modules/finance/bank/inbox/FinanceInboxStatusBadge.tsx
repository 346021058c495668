import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** How far a paper in the finance inbox is. */
export function FinanceInboxStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation('bank')
  const rejected = { label: t('financeInbox.status.rejected', 'Rejected'), variant: 'red' } as const
  const looks = {
    ready: { label: t('financeInbox.status.ready', 'Ready'), variant: 'blue' },
    needs_info: { label: t('financeInbox.status.needsInfo', 'Needs info'), variant: 'amber' },
    created: { label: t('financeInbox.status.created', 'Filed'), variant: 'green' },
    rejected,
    spam: rejected,
  } as const
  const isKnown = (one: string): one is keyof typeof looks => Object.hasOwn(looks, one)
  const look = isKnown(status)
    ? looks[status]
    : { label: t('financeInbox.status.processing', 'Processing'), variant: 'neutral' as const }
  return <StatusBadge status={status} {...look} />
}
