import { AlignLeft, Link2, MapPin, Pencil, Repeat, Trash2, Users, X, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import type { CalendarInvitee } from '~/packages/core/calendar/calendarEvent'
import { isEnded } from '~/packages/core/calendar/isEnded'
import { describeRecurrence } from '~/packages/core/calendar/recurrence'
import { dealAddress } from '~/shared/customers/deal'
import { InviteAnswer } from '~/modules/calendar/services/InviteAnswer'
import { useKeepTime } from '~/modules/calendar/services/useCalendarEvents'
import { JoinLink, joinAddress, linkButton } from '~/modules/calendar/services/JoinLink'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { IconButton } from '~/shared/ui/IconButton'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { classes } from '~/shared/ui/classes'
import { canMove, type CalendarItem } from '~/modules/calendar/services/grid/calendarItems'

type Props = {
  item: CalendarItem
  onEdit: () => void
  onDelete: () => void
  /** The organiser takes over the time that a guest proposes. */
  onTakeOver: (start: Date, end: Date) => void
  onClose: () => void
}

/** When, where and with whom: what a click on an event tells. */
export function EventCard({ item, onEdit, onDelete, onTakeOver, onClose }: Props) {
  const { t, i18n } = useTranslation('comms')
  const { event, title, start, end, isAllDay, owner, href, notes = event?.notes } = item
  const day = new Intl.DateTimeFormat(i18n.language, {
    weekday: 'long',
    month: 'long',
    day: 'numeric',
    ...(!isAllDay && { hour: 'numeric', minute: '2-digit' }),
  })
  const own = canMove(item)
  const isOver = event !== undefined && isEnded(event)
  const repeats = describeRecurrence(event?.recurrence, t)
  const join = joinAddress(event?.meetingLink)
  // An open invitation is answered first.
  const variant = event?.myInviteStatus === 'pending' ? 'secondary' : 'primary'
  const proposals = own && !isOver ? (event?.invitees ?? []).filter(({ proposedStart }) => proposedStart) : []
  return (
    <article className="grid grid-cols-1 gap-3">
      {/* On phones the sheet says it. */}
      <header className="flex items-start gap-2 max-md:hidden">
        <span className={classes('mt-1.5 size-3 shrink-0 rounded-xs', toneClasses[item.tone].solid)} aria-hidden />
        <h2 className="heading min-w-0 flex-1 text-lg wrap-break-word">{title}</h2>
        <IconButton icon={X} size="sm" label={t('common:close', 'Close')} onClick={onClose} />
      </header>
      <ul className="grid grid-cols-1 gap-2 text-sm">
        <li>{day.formatRange(start, isAllDay ? new Date(end.getTime() - 60_000) : end)}</li>
        {isOver && <li className="text-muted-foreground">{t('calendar.over', 'This meeting is over')}</li>}
        {owner && <li className="text-muted-foreground">{owner}</li>}
        {repeats && <Line icon={Repeat}>{repeats}</Line>}
        {event?.location && <Line icon={MapPin}>{event.location}</Line>}
        {event && <Guests item={item} />}
        {event?.dealId && (
          <Line icon={Link2}>
            <TextLink isWay to={dealAddress(event.dealId)}>
              {t('calendar.openDeal', 'Open the deal')}
            </TextLink>
          </Line>
        )}
        {event?.projectId && (
          <Linked kind="project" id={event.projectId} words={t('calendar.openProject', 'Open the project')} />
        )}
        {event?.crmContactId && (
          <Linked kind="contact" id={event.crmContactId} words={t('calendar.openContact', 'Open the contact')} />
        )}
        {notes && (
          <Line icon={AlignLeft}>
            <span className="line-clamp-6 whitespace-pre-wrap">{notes}</span>
          </Line>
        )}
      </ul>
      {proposals.map((guest) => (
        <Proposal key={guest.id} guest={guest} onTakeOver={onTakeOver} />
      ))}
      {event?.myInviteeId && !isOver && <InviteAnswer event={event} onAnswered={onClose} />}
      {(own || join || href) && (
        <footer className="flex flex-wrap gap-2">
          {isOver && event.meetingCode && <FeatureParts place="ended event" recordId={event.meetingCode} isQuiet />}
          {join && !(isOver && event?.isClosed) && <JoinLink address={join} variant={isOver ? 'secondary' : variant} />}
          {href && (
            <Link to={href} className={linkButton(variant)}>
              {t('calendar.open', 'Open')}
            </Link>
          )}
          {own && (
            <Button icon={Pencil} onClick={onEdit}>
              {t('calendar.edit', 'Edit')}
            </Button>
          )}
          {own && (
            <Button icon={Trash2} variant="ghost" onClick={onDelete}>
              {t('calendar.delete', 'Delete')}
            </Button>
          )}
        </footer>
      )}
    </article>
  )
}

function Linked({ kind, id, words }: { kind: string; id: string; words: string }) {
  const address = useRecordAddress()(kind, id)
  if (!address) return null
  return (
    <Line icon={Link2}>
      <TextLink to={address}>{words}</TextLink>
    </Line>
  )
}

function Line({ icon: Icon, children }: { icon: LucideIcon; children: ReactNode }) {
  return (
    <li className="flex gap-2.5">
      <Icon size={16} className="mt-0.5 shrink-0 text-subtle-foreground" aria-hidden />
      <span className="min-w-0 flex-1 wrap-break-word">{children}</span>
    </li>
  )
}

const answerTones: Record<string, Tone> = { accepted: 'green', declined: 'red', proposed: 'amber' }

/** The organiser sees every answer; guests see who else is asked. */
function Guests({ item: { event } }: { item: CalendarItem }) {
  const { t } = useTranslation('comms')
  if (!event) return null
  const words: Record<string, string> = {
    accepted: t('calendar.comes', 'Comes'),
    declined: t('calendar.declined', 'Cannot come'),
    proposed: t('calendar.otherTime', 'Another time'),
    pending: t('calendar.noAnswer', 'No answer yet'),
  }
  const guests = event.isInvite
    ? [
        ...[event.userId, ...(event.invitedMemberIds ?? [])].map((id) => ({ key: id ?? '', id, name: undefined })),
        ...(event.inviteeEmails ?? []).map((email) => ({ key: email, id: undefined, name: email })),
      ]
    : (event.invitees ?? []).map((one) => ({
        key: one.inviteeUserId ?? one.inviteeEmail ?? one.id,
        id: one.inviteeUserId,
        name: one.inviteeName ?? one.inviteeEmail,
        status: one.status,
      }))
  if (guests.length === 0) return null
  return (
    <Line icon={Users}>
      <span className="grid grid-cols-1 gap-1.5">
        {guests.map((guest) => (
          <span key={guest.key} className="flex items-center gap-2">
            <span className="min-w-0 flex-1">
              <span className="block truncate">{guest.id ? <Person id={guest.id} /> : guest.name}</span>
              {event.optionalInviteeKeys?.includes(guest.key) && (
                <span className={classes('block text-xs text-muted-foreground', guest.id && 'ps-7')}>
                  {t('calendar.optional', 'Optional')}
                </span>
              )}
            </span>
            {'status' in guest && guest.status && (
              <span
                className={classes(
                  'shrink-0 text-xs',
                  answerTones[guest.status] ? toneClasses[answerTones[guest.status]!].text : 'text-muted-foreground',
                )}
              >
                {words[guest.status] ?? guest.status}
              </span>
            )}
          </span>
        ))}
      </span>
    </Line>
  )
}

type ProposalProps = { guest: CalendarInvitee; onTakeOver: Props['onTakeOver'] }

function Proposal({ guest, onTakeOver }: ProposalProps) {
  const { t, i18n } = useTranslation('comms')
  const keep = useKeepTime()
  const [start, end] = [new Date(guest.proposedStart ?? 0), new Date(guest.proposedEnd ?? 0)]
  const time = new Intl.DateTimeFormat(i18n.language, {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
  })
  return (
    <div className="grid gap-2 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
      <span className="flex flex-wrap items-center gap-x-1.5">
        {guest.inviteeUserId ? <Person id={guest.inviteeUserId} /> : (guest.inviteeName ?? guest.inviteeEmail)}
        <span>{t('calendar.proposes', 'proposes {{time}}', { time: time.formatRange(start, end) })}</span>
      </span>
      <div className="flex flex-wrap gap-2">
        <Button size="sm" onClick={() => onTakeOver(start, end)}>
          {t('calendar.takeOver', 'Use this time')}
        </Button>
        <Button size="sm" variant="ghost" loading={keep.isPending} onClick={() => keep.mutate(guest.id)}>
          {t('calendar.keepTime', 'Keep the time')}
        </Button>
      </div>
    </div>
  )
}
