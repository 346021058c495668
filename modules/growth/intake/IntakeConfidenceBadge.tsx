import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { confidenceTone } from './intake'

/** How sure it is that a mail is a request. */
export function IntakeConfidenceBadge({ value }: { value: number | null | undefined }) {
  const { t } = useTranslation('crm')
  if (value === null || value === undefined) return null
  const label = t('salesIntake.card.confidence', '{{pct}}% confident', { pct: Math.round(value * 100) })
  return <StatusBadge status="confidence" label={label} variant={confidenceTone(value)} />
}
