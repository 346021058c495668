/*
 * Turns the delivery status of a mail into an icon with a label and a tooltip. A table maps the
 * status to text, icon and colour; a status that the table lacks draws nothing.
 */
import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { Check, CircleAlert, Clock, type LucideIcon } from 'lucide-react'
import { mailConnectionQuery } from '~/modules/mail/services/mailQueries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useMailTime } from './MailTime'

/**
 * `reason` is added to the tooltip after the label. With `isCompact` the label leaves the screen
 * but stays readable for screen readers.
 */
type Props = { status: string | null; reason?: string | null; deliveredAt?: string | null; isCompact?: boolean }

/** What became of a sent mail. */
export function DeliveryStatus({ status, reason, deliveredAt, isCompact = false }: Props) {
  const { t } = useTranslation('comms')
  const timeOf = useMailTime()
  // The connection matters just for mail still being sent, so it is not asked for otherwise. Until
  // the answer arrives the label says "Sending...", because a waiting mail needs an explicit
  // false.
  const { data: connection } = useQuery({ ...mailConnectionQuery, enabled: status === 'sending' })
  const states: Record<string, [label: string, icon: LucideIcon, look: string]> = {
    sending: [
      connection?.isConnected === false
        ? t('delivery.waits', 'Waits for the mail server')
        : t('delivery.sending', 'Sending...'),
      Clock,
      'text-subtle-foreground',
    ],
    delivered: [
      deliveredAt
        ? t('delivery.deliveredAt', 'Delivered {{time}}', { time: timeOf(deliveredAt) })
        : t('delivery.delivered', 'Delivered'),
      Check,
      'text-subtle-foreground',
    ],
    failed: [t('delivery.failed', 'Failed'), CircleAlert, 'text-red-text'],
  }
  // A null status finds no entry either, and the empty list then leaves label and icon undefined
  // for the check below.
  const [label, Icon, look] = states[status ?? ''] ?? []
  if (!label || !Icon) return null
  return (
    <Tooltip text={reason ? `${label}${colon()}${reason}` : label}>
      <span className={classes('inline-flex shrink-0 items-center gap-1 text-xs', look)}>
        <Icon size={14} aria-hidden />
        <span className={isCompact ? 'sr-only' : undefined}>{label}</span>
      </span>
    </Tooltip>
  )
}
