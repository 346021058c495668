import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

const tones: Record<string, Tone> = { verified: 'green', pending: 'neutral', failed: 'red' }

export function DomainStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation('common')
  const labels: Record<string, string> = {
    verified: t('i18n.verified', 'Verified'),
    pending: t('i18n.pendingVerification', 'Pending Verification'),
    failed: t('i18n.verificationFailed', 'Verification Failed'),
  }
  if (!(status in tones)) {
    return <span className="inline-flex h-5 items-center rounded-full border px-2 text-xs">{status}</span>
  }
  return <StatusBadge status={status} label={labels[status]} variant={tones[status]} />
}
