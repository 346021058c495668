import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** How far a financial model is that was read from a file. */
export function FinanceModelStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation('finance')
  const looks = {
    ready: { label: t('financeModel.status.ready', 'Ready to review'), variant: 'blue' },
    needs_info: { label: t('financeModel.status.needsInfo', 'Needs info'), variant: 'amber' },
    committed: { label: t('financeModel.status.committed', 'Live'), variant: 'green' },
    failed: { label: t('financeModel.status.failed', 'Failed'), variant: 'red' },
  } as const
  const isKnown = (one: string): one is keyof typeof looks => Object.hasOwn(looks, one)
  const look = isKnown(status)
    ? looks[status]
    : { label: t('financeModel.status.processing', 'Reading…'), variant: 'neutral' as const }
  return <StatusBadge status={status} {...look} />
}
