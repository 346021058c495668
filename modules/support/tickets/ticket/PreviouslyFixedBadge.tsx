import { CircleCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useNow } from '~/shared/ui/useNow'
import { writeSpan } from '~/modules/support/tickets/ticketTime'

type Props = {
  previousFix: { ticket_number: string | null; resolved_at: string | null } | null
  onOpen: () => void
}

/** Says that the same error was fixed before, and leads there. */
export function PreviouslyFixedBadge({ previousFix, onOpen }: Props) {
  const { t, i18n } = useTranslation('support')
  const now = useNow()
  if (!previousFix) return null
  const { ticket_number: ticketNumber, resolved_at } = previousFix
  const reason = resolved_at
    ? t(
        'previouslyFixed.reasonWithDate',
        'Same error already fixed in {{ticketNumber}} ({{timeAgo}}). Click to open it.',
        {
          ticketNumber,
          timeAgo: t('ago', '{{time}} ago', {
            time: writeSpan(now.getTime() - Date.parse(resolved_at), i18n.language),
          }),
        },
      )
    : t('previouslyFixed.reason', 'Same error already fixed in {{ticketNumber}}. Click to open it.', { ticketNumber })
  return (
    <Tooltip text={reason}>
      <button
        type="button"
        onClick={onOpen}
        className="inline-flex h-5 items-center gap-1 rounded-full bg-green-soft px-2 text-xs font-medium whitespace-nowrap text-green-text"
      >
        <CircleCheck size={12} aria-hidden />
        {t('previouslyFixed.badge', 'Already fixed')}
      </button>
    </Tooltip>
  )
}
