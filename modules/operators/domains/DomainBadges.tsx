import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { domainLooks } from './domains'

/** How a domain stands at the registrar; a state that nobody knows reads as it comes. */
export function DomainStatusBadge({ status }: { status: string }) {
  const look = domainLooks[status]
  return <StatusBadge status={status} variant={look?.tone ?? 'neutral'} icon={look?.icon} showDot={false} />
}

/** How far the certificate of a domain is. */
export function SslStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation('admin')
  const known: Record<string, [label: string, tone: Tone] | undefined> = {
    active: [t('domains.sslActive', 'SSL Active'), 'green'],
    provisioning: [t('domains.sslProvisioning', 'SSL Provisioning'), 'blue'],
    pending: [t('domains.sslPending', 'SSL Pending'), 'neutral'],
    failed: [t('domains.sslFailed', 'SSL Failed'), 'red'],
  }
  const [label, tone] = known[status] ?? [status, 'neutral' as const]
  return <StatusBadge status={status} label={label} variant={tone} showDot={false} />
}
