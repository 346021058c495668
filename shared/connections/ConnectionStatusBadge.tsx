import { Circle, CircleAlert, CircleCheck, Lock, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

const quiet = 'text-subtle-foreground'
const looks: Record<string, { icon: LucideIcon; look: string } | undefined> = {
  connected: { icon: CircleCheck, look: 'rounded-full bg-green-soft ps-1.5 pe-2 font-medium text-green-text' },
  expired: { icon: CircleAlert, look: 'rounded-full bg-amber-soft ps-1.5 pe-2 font-medium text-amber-text' },
  failed: { icon: CircleAlert, look: 'rounded-full bg-red-soft ps-1.5 pe-2 font-medium text-red-text' },
  'not set up': { icon: Lock, look: quiet },
}

function Mark({ status, label }: { status: string; label: string }) {
  const { icon: Icon, look } = looks[status] ?? { icon: Circle, look: quiet }
  return (
    <span className={classes('inline-flex h-5 shrink-0 items-center gap-1 text-xs whitespace-nowrap', look)}>
      <Icon size={12} aria-hidden />
      {label}
    </span>
  )
}

type Props = { status: string }

/** Whether the workspace is connected with a service. */
export function ConnectionStatusBadge({ status }: Props) {
  const { t } = useTranslation('ui-settings')
  const labels: Record<string, string> = {
    connected: t('integrations.connected', 'Connected'),
    expired: t('integrations.expired', 'Expired'),
    failed: t('integrations.failed', 'Failed'),
    'not set up': t('integrations.notSetUp', 'Not available here'),
  }
  return <Mark status={status} label={labels[status] ?? t('integrations.disconnected', 'Not connected')} />
}

/** The same for an account of the person's own. */
export function MyConnectionStatusBadge({ status }: Props) {
  const { t } = useTranslation('ui-settings')
  const labels: Record<string, string> = {
    connected: t('integrations.statusConnected', 'Connected'),
    expired: t('integrations.statusExpired', 'Expired'),
    'not set up': t('integrations.statusNotSetUp', 'Not available here'),
  }
  return <Mark status={status} label={labels[status] ?? t('integrations.statusNotConnected', 'Not connected')} />
}
