import { useTranslation } from 'react-i18next'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { contactStatus, contactStatuses } from './contacts'

export function ContactStatusBadge({ status }: { status: string | null }) {
  const { t } = useTranslation()
  const known = contactStatus(status)
  if (!known) return <StatusBadge status={status ?? ''} variant="neutral" />
  const { label, tone } = contactStatuses[known]
  return <StatusBadge status={known} label={t(label.key, label.english)} variant={tone} />
}
