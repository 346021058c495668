import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

export function IncidentStatus({ status }: { status: string }) {
  const { t } = useTranslation('safety')
  if (status === 'closed') return <StatusBadge status="closed" />
  return status === 'investigating' ? (
    <StatusBadge status="in_progress" label={t('incident.investigating', 'Being looked into')} />
  ) : (
    <StatusBadge status="pending" label={t('incident.reported', 'Reported')} />
  )
}
