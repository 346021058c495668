import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

/** How likely a customer is to leave. */
export function RiskLevelBadge({ level }: { level: string | null }) {
  const { t } = useTranslation('crm')
  const known: Record<string, [label: string, tone: Tone] | undefined> = {
    critical: [t('i18n.critical', 'Critical'), 'red'],
    high: [t('i18n.highRisk', 'High Risk'), 'orange'],
    medium: [t('forms.medium', 'Medium'), 'amber'],
    low: [t('i18n.healthy', 'Healthy'), 'green'],
  }
  const [label, tone] = known[level ?? ''] ?? [t('i18n.unknown', 'Unknown'), 'neutral']
  return <StatusBadge status={level ?? 'unknown'} label={label} variant={tone} />
}
