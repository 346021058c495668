import { Check, CheckCheck, CircleAlert, Clock, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = { status: string | null; reason?: string | null; isCompact?: boolean }

/** What became of a sent mail. */
export function DeliveryStatus({ status, reason, isCompact = false }: Props) {
  const { t } = useTranslation('comms')
  const states: Record<string, [label: string, icon: LucideIcon, look: string]> = {
    sending: [t('delivery.sending', 'Sending...'), Clock, 'text-subtle-foreground'],
    delivered: [t('delivery.delivered', 'Delivered'), Check, 'text-subtle-foreground'],
    read: [t('delivery.read', 'Read'), CheckCheck, 'text-primary-text'],
    failed: [t('delivery.failed', 'Failed'), CircleAlert, 'text-red-text'],
  }
  const [label, Icon, look] = states[status ?? ''] ?? []
  if (!label || !Icon) return null
  return (
    <Tooltip text={reason ? `${label}: ${reason}` : label}>
      <span className={classes('inline-flex shrink-0 items-center gap-1 text-xs', look)}>
        <Icon size={14} aria-hidden />
        <span className={isCompact ? 'sr-only' : undefined}>{label}</span>
      </span>
    </Tooltip>
  )
}
