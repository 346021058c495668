import { inSentence } from '~/packages/core/languages/inSentence'
import { Layers2, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketPriorities } from '~/shared/tickets/ticket'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { Tooltip } from '~/shared/ui/Tooltip'
import { priorityOf } from './TicketMarks'

type Props = {
  groupCount: number
  escalatedPriority?: string | null
  isWarning?: boolean
  /** The number alone. */
  compact?: boolean
}

/** Says how many tickets report the same. */
export function SimilarTicketsBadge({ groupCount: count, escalatedPriority, isWarning = false, compact }: Props) {
  const { t } = useTranslation('support')
  if (count < 2) return null
  const priority = ticketPriorities[priorityOf(escalatedPriority ?? null)].label
  const reason = isWarning
    ? t('similar.warning', 'Workspace warning: {{count}} tickets report the same issue', { count })
    : t('similar.reason', '{{count}} tickets report a similar issue — escalated to {{priority}} priority', {
        count,
        priority: inSentence(t(priority.key, priority.english)),
      })
  const tone = isWarning ? 'red' : ticketPriorities[escalatedPriority ? priorityOf(escalatedPriority) : 'low'].tone
  const Icon = isWarning ? TriangleAlert : Layers2
  return (
    <Tooltip text={reason}>
      <span
        className={classes(
          'tnum inline-flex h-5 shrink-0 items-center gap-1 rounded-full px-2 text-xs font-medium whitespace-nowrap',
          toneClasses[tone].soft,
        )}
      >
        <Icon size={12} aria-hidden />
        {compact ? count : t('similar.badge', '{{count}} similar', { count })}
      </span>
    </Tooltip>
  )
}

type Group = { ticket_count: number; escalated_priority: string | null; is_workspace_warning: boolean } | null

/** The same for a ticket that was read with its group. */
export const TicketGroupBadge = ({ group, compact }: { group: Group; compact?: boolean }) =>
  group && (
    <SimilarTicketsBadge
      groupCount={group.ticket_count}
      escalatedPriority={group.escalated_priority}
      isWarning={group.is_workspace_warning}
      compact={compact}
    />
  )
