import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { certificateStates, type CertificateState } from '~/modules/legal/equity/equity'

const isKnown = (status: string): status is CertificateState => Object.hasOwn(certificateStates, status)

export function CertificateStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation('equity')
  if (!isKnown(status)) return null
  const { label, icon, tone } = certificateStates[status]
  return <StatusBadge status={status} icon={icon} label={t(label.key, label.english)} variant={tone} />
}
