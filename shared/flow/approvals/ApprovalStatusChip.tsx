import { Ban, Check, CircleDashed, Eye, Hourglass, TimerOff, X, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

const none = {
  icon: CircleDashed,
  tone: 'neutral',
  label: text('essentials:approvalStatuses.none', 'No approval'),
} as const
const looks: Record<string, { icon: LucideIcon; tone: Tone; label: Text }> = {
  pending: { icon: Hourglass, tone: 'amber', label: text('essentials:approvalStatuses.pending', 'Pending') },
  under_review: { icon: Eye, tone: 'blue', label: text('essentials:approvalStatuses.underReview', 'In review') },
  approved: { icon: Check, tone: 'green', label: text('essentials:approvalStatuses.approved', 'Approved') },
  rejected: { icon: X, tone: 'red', label: text('essentials:approvalStatuses.rejected', 'Rejected') },
  cancelled: { icon: Ban, tone: 'neutral', label: text('essentials:approvalStatuses.cancelled', 'Taken back') },
  expired: { icon: TimerOff, tone: 'neutral', label: text('essentials:approvalStatuses.expired', 'Expired') },
}

type Props = {
  status: string
  size?: 'sm' | 'md'
  /** Without it the sign stands alone. */
  showLabel?: boolean
  labelOverride?: string
}

/** How an approval stands, as `approvalStatus` reads it. */
export function ApprovalStatusChip({ status, size = 'sm', showLabel = true, labelOverride }: Props) {
  const { t } = useTranslation('essentials')
  const { icon: Icon, tone, label } = looks[status] ?? none
  const words = labelOverride ?? t(label.key, label.english)
  return (
    <span
      className={classes(
        'inline-flex shrink-0 items-center gap-1 rounded-full align-middle font-medium whitespace-nowrap',
        size === 'sm' ? 'h-5 px-2 text-xs' : 'h-6 px-2.5 text-sm',
        toneClasses[tone].soft,
      )}
    >
      <Icon size={size === 'sm' ? 12 : 14} aria-hidden />
      <span className={showLabel ? undefined : 'sr-only'}>{words}</span>
    </span>
  )
}
