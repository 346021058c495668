import { AudioLines, CalendarDays, MapPin, Pencil, Users, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import { isEnded } from '~/packages/core/calendar/isEnded'
import { InviteAnswer } from '~/modules/calendar/services/InviteAnswer'
import { JoinLink, joinAddress } from '~/modules/calendar/services/JoinLink'
import { Person } from '~/shared/people/Person'
import { useMeetingNotetakerLinks } from '~/modules/meetings/services/notetakerLinks'
import { recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { TextLink } from '~/shared/ui/TextLink'
import type { Meeting } from './meetingsData'

type Props = {
  meeting: Meeting
  /** Its place in the calendar, as long as it stands there. */
  event: CalendarEvent | undefined
  /** Absent for those who don't host it. */
  onEdit?: () => void
  onClose: () => void
}

/** When and where one is asked to come, and with whom. */
export function MeetingView({ meeting, event, onEdit, onClose }: Props) {
  const { t, i18n } = useTranslation('comms')
  const { title, code, status, people } = meeting
  const notesId = useMeetingNotetakerLinks([code]).data?.get(code)?.transcriptionId
  const { location, meetingLink } = event ?? {}
  const [start, end] = event ? [new Date(event.start), new Date(event.end)] : [meeting.start, undefined]
  const format = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'full', timeStyle: 'short' })
  const join = status === 'cancelled' ? undefined : joinAddress(meetingLink)
  return (
    <Dialog
      size="sm"
      title={title}
      onClose={onClose}
      footer={
        (join || onEdit) && (
          <>
            {join && <JoinLink address={join} replace />}
            {onEdit && (
              <Button icon={Pencil} onClick={onEdit}>
                {t('calendar.edit', 'Edit')}
              </Button>
            )}
          </>
        )
      }
    >
      <ul className="grid gap-3 pb-2 text-sm">
        {status === 'cancelled' && (
          <li>
            <StatusBadge status="cancelled" />
          </li>
        )}
        <Line icon={CalendarDays}>{end ? format.formatRange(start, end) : format.format(start)}</Line>
        {location && <Line icon={MapPin}>{location}</Line>}
        {notesId && (
          <Line icon={AudioLines}>
            <TextLink to={recordingAddress(notesId)}>{t('meeting:meetings.list.notes', 'Notes')}</TextLink>
          </Line>
        )}
        <Line icon={Users}>
          <span className="grid gap-2">
            {people.map((id) => (
              <Person key={id} id={id} />
            ))}
            {event?.inviteeEmails?.map((email) => (
              <span key={email}>{email}</span>
            ))}
          </span>
        </Line>
      </ul>
      {event?.isInvite && !isEnded(event) && (
        <div className="pt-3 pb-2">
          <InviteAnswer event={event} onAnswered={onClose} />
        </div>
      )}
    </Dialog>
  )
}

function Line({ icon: Icon, children }: { icon: LucideIcon; children: ReactNode }) {
  return (
    <li className="flex gap-3">
      <Icon size={16} className="mt-0.5 shrink-0 text-subtle-foreground" aria-hidden />
      <span className="min-w-0 wrap-break-word">{children}</span>
    </li>
  )
}
