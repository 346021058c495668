import { Check } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import { Button } from '~/shared/ui/Button'
import { ProposeTime } from './ProposeTime'
import { useRespondToInvite } from './useCalendarEvents'

type Props = { event: CalendarEvent; onAnswered: () => void }

/** The person's own answer to an invitation: yes, no, or another time. */
export function InviteAnswer({ event, onAnswered }: Props) {
  const { t } = useTranslation('comms')
  const respond = useRespondToInvite()
  const [isProposing, setProposing] = useState(false)
  const { myInviteeId: inviteeId, myInviteStatus: status } = event
  if (!inviteeId) return null
  if (isProposing) {
    return (
      <ProposeTime
        start={event.start}
        end={event.end}
        isSending={respond.isPending}
        onCancel={() => setProposing(false)}
        onPropose={(start, end) =>
          respond.mutate(
            { inviteeId, status: 'proposed', proposedStart: start.toISOString(), proposedEnd: end.toISOString() },
            { onSuccess: onAnswered },
          )
        }
      />
    )
  }
  return (
    <fieldset aria-label={t('calendar.yourAnswer', 'Your answer')} className="flex flex-wrap gap-2">
      <Button
        icon={Check}
        variant={status === 'accepted' ? 'soft' : 'primary'}
        aria-pressed={status === 'accepted'}
        loading={respond.isPending}
        onClick={() => respond.mutate({ inviteeId, status: 'accepted' })}
      >
        {status === 'accepted' ? t('calendar.youCome', 'You are coming') : t('calendar.accept', 'Accept')}
      </Button>
      <Button
        onClick={() => {
          respond.mutate({ inviteeId, status: 'declined' })
          onAnswered()
        }}
      >
        {t('calendar.decline', 'Decline')}
      </Button>
      <Button variant="ghost" aria-pressed={status === 'proposed'} onClick={() => setProposing(true)}>
        {status === 'proposed'
          ? t('calendar.youProposed', 'Other time proposed')
          : t('calendar.proposeTime', 'Propose another time')}
      </Button>
    </fieldset>
  )
}
