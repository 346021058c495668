import { useTranslation } from 'react-i18next'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

/** How far a model is that was read from a file. */
export function FinanceModelStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation('reports')
  const looks: Record<string, { label: string; tone: Tone }> = {
    ready: { label: t('model.ready', 'Ready to review'), tone: 'blue' },
    needs_info: { label: t('model.needsInfo', 'Needs info'), tone: 'amber' },
    committed: { label: t('model.committed', 'Live'), tone: 'green' },
    failed: { label: t('model.failed', 'Failed'), tone: 'red' },
  }
  const look = looks[status] ?? { label: t('model.processing', 'Reading…'), tone: 'neutral' }
  return <StatusBadge status={status} label={look.label} variant={look.tone} />
}
