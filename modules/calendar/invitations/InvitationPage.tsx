/*
 * Shows an invitation reached through a link and sends the guest's answer back. The page loads it
 * with the 'view' action; accepting, declining and proposing a time all go through one mutation,
 * whose reply replaces the cached invitation, so the screen follows without loading again. Whether
 * the event is over, booked by the guest or lasts whole days decides which parts and buttons
 * appear. With a join parameter in the address, the page gives way to the meeting room, except for
 * webinars.
 */
import { timeThere } from '~/packages/core/calendar/timeThere'
import { zoneName } from '~/packages/core/calendar/zoneName'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { AlignLeft, CalendarDays, Check, MapPin, Repeat, Video, type LucideIcon } from 'lucide-react'
import { Suspense, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { GuestRoom } from '~/modules/meetings/services/GuestRoom'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { describeRecurrence } from '~/packages/core/calendar/recurrence'
import { browserZone, knownZone } from '~/packages/core/calendar/zonedTime'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { MeetingFormat } from '~/packages/core/meetings/meetingAccess'
import { meetingCodeIn, wayInBy } from '~/packages/core/meetings/wayIn'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { brandRules } from '~/shared/brand/brandRules'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button, buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'

/**
 * This picker and the next load only once somebody proposes another time, so each needs a Suspense
 * around it where it is rendered. This one serves events without a booked type; the other serves
 * those with one.
 */
const ProposeTime = lazyPart(() => import('~/modules/calendar/services/ProposeTime').then((file) => file.ProposeTime))

const ProposeFreeTime = lazyPart(() => import('./ProposeFreeTime').then((file) => file.ProposeFreeTime))

/**
 * Both actions, viewing and answering, yield this shape, which is what lets an answer take the
 * place of the loaded invitation.
 */
type Invitation = WorkspaceSigns & {
  workspace: string
  color: string | null
  organiser: string
  /**
   * The page knows 'accepted', 'declined' and 'proposed'. With another value no standing is shown,
   * and the answer buttons stay enabled.
   */
  status: string
  title: string
  start: string
  end: string
  /** Whether the meeting is over before its time is up. */
  is_ended: boolean
  /**
   * Null counts as an event with hours.
   */
  all_day: boolean | null
  /**
   * Decides the dates of an event that lasts whole days, and is passed on to work out the local
   * hour at the place.
   */
  timezone: string | null
  recurrence: string | null
  location: string | null
  meeting_link: string | null
  format: MeetingFormat | null
  notes: string | null
  /**
   * Read only while the status is 'proposed'.
   */
  proposed_start: string | null
  is_optional: boolean
  /** Where the guest has chosen the time. */
  booking_id: string | null
  /** Says when else they can come. */
  booked_type: string | null
  /** The name of the page where they book another one. */
  booked_page: string | null
}

/**
 * The times go along only with 'proposed'; the two plain answers leave them out.
 */
type Answer = { status: 'accepted' | 'declined' | 'proposed'; start?: string; end?: string }

/**
 * The access of the link goes into each request, and it is also what identifies the invitation.
 * The body is spread last, so its fields would win over fields of the same name.
 */
const ask = (access: LinkAccess, body: object) =>
  callAsVisitor<Invitation>('/functions/v1/answer-calendar-invite', { ...access, ...body })

/**
 * A booking_id means that the guest picked the time themselves, so the line names whom they meet
 * instead of saying who invites them.
 */
function Heading({ invitation: { title, organiser: name, booking_id, is_optional } }: { invitation: Invitation }) {
  const { t } = useTranslation('comms')
  return (
    <div>
      <p className="text-sm text-muted-foreground">
        {booking_id
          ? t('invitation.with', 'With {{name}}', { name })
          : t('invitation.from', '{{name}} invites you', { name })}
        {is_optional && ` · ${t('calendar.optional', 'Optional')}`}
      </p>
      <h1 className="heading mt-1 text-2xl wrap-break-word">{title}</h1>
    </div>
  )
}

type StandingProps = { invitation: Invitation; isOver: boolean; time: Intl.DateTimeFormat }

/** What the guest has answered, as long as it matters. */
function Standing({ invitation: { organiser, proposed_start: proposed, status }, isOver, time }: StandingProps) {
  const { t } = useTranslation('comms')
  // Comes before the answer: once the time has passed, it no longer matters what was said.
  if (isOver)
    return <p className="rounded-md bg-muted px-4 py-3 text-sm">{t('invitation.over', 'This time has passed')}</p>
  // The proposed time uses the formatter of the page, so it is in the same zone and language as
  // the event above it.
  const said: Record<string, string> = {
    accepted: t('invitation.accepted', 'You are coming. {{name}} knows.', { name: organiser }),
    declined: t('invitation.declined', 'You are not coming. {{name}} knows.', { name: organiser }),
    proposed: t('invitation.proposed', 'You proposed {{time}}. {{name}} decides.', {
      name: organiser,
      time: proposed ? time.format(new Date(proposed)) : '',
    }),
  }
  // A status without a sentence, as before the first answer, renders nothing.
  return (
    said[status] && (
      <output className="block rounded-md bg-green-soft px-4 py-3 text-sm text-green-text">{said[status]}</output>
    )
  )
}

/**
 * onRefused is called when an answer meets a 404, and the parent then has to show something else.
 * A failed first load doesn't call it; that shows an error with a retry.
 */
type Props = { access: LinkAccess; onRefused: () => void }

/** What somebody is invited to, and their answer. Times are those of their own clock. */
export function InvitationPage({ access, onRefused }: Props) {
  const { t, i18n } = useTranslation('comms')
  const queryClient = useQueryClient()
  // The access is part of the key, so invitations from two links don't share a cache entry. The
  // mutation writes to this same key.
  const queryKey = ['invitation', access]
  // Without automatic retries the first failure shows at once, and the guest decides whether to
  // try again.
  const invitation = useQuery({ queryKey, queryFn: () => ask(access, { action: 'view' }), retry: false })
  const [isProposing, setProposing] = useState(false)
  // The clock is read once, on mounting, so later renders agree with each other. A page opened at
  // 9:59 for an event that ends at 10:00 still takes answers at 10:05.
  const [openedAt] = useState(Date.now)
  const answer = useMutation({
    mutationFn: (given: Answer) => ask(access, { action: 'answer', ...given }),
    // The reply is the invitation as it stands after the answer. Writing it to the cache updates
    // the standing and the buttons together, and the picker closes only now, so a failed proposal
    // leaves it open.
    onSuccess: (now) => {
      queryClient.setQueryData(queryKey, now)
      setProposing(false)
    },
    // Other failures stay on the page: the alert below tells them, with words of its own for a
    // 409, when the chosen time has been taken.
    onError: (error) => {
      // The event was called off meanwhile.
      if ('status' in error && error.status === 404) onRefused()
    },
    meta: { tellsFailure: true },
  })
  // Data is looked at before the error, so an invitation that is already loaded stays on screen if
  // a later load fails. The hooks stand above this return because React needs them in the same
  // order on each render.
  if (!invitation.data) {
    return invitation.isError ? (
      <ErrorState
        title={t('invitation.notLoaded', 'The invitation could not be loaded')}
        onRetry={() => void invitation.refetch()}
      />
    ) : (
      <Skeleton rows={6} />
    )
  }
  const { workspace, color, status, location: place, notes, recurrence } = invitation.data
  const {
    start,
    end,
    is_ended: isEnded,
    all_day: isAllDay,
    timezone,
    meeting_link: link,
    format,
    booking_id: bookingId,
    booked_type: bookedType,
    booked_page: bookedPage,
  } = invitation.data
  // Either an early end or a passed end time closes the invitation to answers.
  const isOver = isEnded || Date.parse(end) < openedAt
  // Both pickers end here, with the times as strings that the request can carry.
  const propose = (from: string, until: string) => answer.mutate({ status: 'proposed', start: from, end: until })
  // Days are read in the event's own zone, or in UTC where that is unknown. In the guest's zone
  // they could shift: midnight in Oslo is still the evening before in New York. Events with hours
  // use the zone of the browser.
  const zone = isAllDay ? (knownZone(timezone) ?? 'UTC') : browserZone()
  // Without a time style, an event of whole days shows dates alone.
  const time = new Intl.DateTimeFormat(i18n.language, {
    dateStyle: 'full',
    timeZone: zone,
    ...(!isAllDay && { timeStyle: 'short' }),
  })
  const repeats = describeRecurrence(recurrence, t)
  const code = meetingCodeIn(link)
  // Where this yields nothing, the line with the join button is left out and the place may show
  // its local hour instead.
  const join = wayInBy(link, { invitation: access.link }, format)
  // Here location is the browser's own, which is why the field of that name was renamed to place
  // above. The parameter only has to be present, so '?join' without a value is enough.
  if (code && format !== 'webinar' && new URLSearchParams(location.search).has('join')) {
    return (
      <Suspense fallback={<Skeleton rows={6} />}>
        <GuestRoom code={code} invitation={access.link} />
      </Suspense>
    )
  }
  // The end of an event of whole days is the midnight after it. Taking off 60,000 ms, one minute,
  // turns midnight to midnight into 0:00 to 23:59, so the range reads as one day and not two.
  const last = isAllDay ? new Date(Date.parse(end) - 60_000) : new Date(end)
  // The free-time picker sits in the scrolling part and brings its own cancel, so the footer hides
  // meanwhile; the plain picker replaces the buttons inside the footer. Once the event is over,
  // the footer shows only if there is a page to book on again. Events of whole days get no button
  // for another time.
  return (
    <div className="flex h-dvh flex-col bg-background">
      <title>{invitation.data.title}</title>
      <meta name="robots" content="noindex" />
      {color && <style>{brandRules(color)}</style>}
      <header className="flex h-14 shrink-0 items-center gap-2.5 border-b bg-card px-5 md:px-6">
        <WorkspaceAvatar workspace={{ ...invitation.data, name: workspace }} size={28} />
        <p className="truncate text-sm font-medium">{workspace}</p>
      </header>
      <main className="min-h-0 flex-1 overflow-y-auto px-5 py-8 md:px-6">
        <div className="mx-auto grid max-w-read gap-5">
          <Heading invitation={invitation.data} />
          <ul className="grid gap-3 text-base">
            <Line icon={CalendarDays}>
              {time.formatRange(new Date(start), last)}
              {!isAllDay && (
                <span className="block text-sm text-muted-foreground">
                  {t('calendarTimes:zone', 'Your time zone')} · {zoneName(zone)}
                </span>
              )}
            </Line>
            {repeats && <Line icon={Repeat}>{repeats}</Line>}
            {place && <Place event={invitation.data} hasClock={!join && !isAllDay} />}
            {join && (
              <Line icon={Video}>
                {/* Whoever has not answered yet does that first. */}
                <ButtonLink address={join} isMain={status === 'accepted'}>
                  {t('calendar.join', 'Join')}
                </ButtonLink>
              </Line>
            )}
            {notes && (
              <Line icon={AlignLeft}>
                <span className="whitespace-pre-wrap">{notes}</span>
              </Line>
            )}
          </ul>
          {isProposing && bookedType && (
            <Suspense fallback={<Skeleton rows={6} />}>
              <ProposeFreeTime
                typeId={bookedType}
                movedId={bookingId}
                isSending={answer.isPending}
                onCancel={() => setProposing(false)}
                onPropose={(slot) => propose(slot.start, slot.end)}
              />
            </Suspense>
          )}
          {!isProposing && <Standing invitation={invitation.data} isOver={isOver} time={time} />}
          {answer.isError && (
            <p role="alert" className="rounded-md bg-red-soft px-4 py-3 text-sm text-red-text">
              {'status' in answer.error && answer.error.status === 409
                ? t('invitation.taken', 'Somebody else has this time by now. Book another one.')
                : t('invitation.notSent', 'Your answer could not be sent. Try again.')}
            </p>
          )}
        </div>
      </main>
      <footer
        hidden={isOver ? !bookedPage : isProposing && bookedType !== null}
        className="shrink-0 border-t bg-card px-5 pt-3 pb-[max(.75rem,var(--page-inset-bottom))] md:px-6"
      >
        <div className="mx-auto max-w-read">
          {isOver ? (
            <ButtonLink address={`/meet/${bookedPage}`}>{t('invitation.bookAgain', 'Book it again')}</ButtonLink>
          ) : isProposing && !bookedType ? (
            <Suspense fallback={<Skeleton rows={2} />}>
              <ProposeTime
                {...{ start, end }}
                isSending={answer.isPending}
                onCancel={() => setProposing(false)}
                onPropose={(from, until) => propose(from.toISOString(), until.toISOString())}
              />
            </Suspense>
          ) : (
            <AnswerButtons
              status={status}
              isBooked={bookingId !== null}
              sending={answer.isPending ? answer.variables.status : undefined}
              onAnswer={(given) => answer.mutate({ status: given })}
              onPropose={isAllDay ? undefined : () => setProposing(true)}
            />
          )}
        </div>
      </footer>
    </div>
  )
}

type AnswerButtonsProps = {
  status: string
  /**
   * Changes the words as well as the choice: accepting becomes keeping or booking again, and
   * declining becomes calling off.
   */
  isBooked: boolean
  /** The answer that is on its way. */
  sending: Answer['status'] | undefined
  onAnswer: (status: 'accepted' | 'declined') => void
  /**
   * Undefined leaves the button out.
   */
  onPropose: (() => void) | undefined
}

/** Whoever chose the time themselves has accepted it already. */
function AnswerButtons({ status, isBooked, sending, onAnswer, onPropose }: AnswerButtonsProps) {
  const { t } = useTranslation('comms')
  // Used only for a booking. After a proposal the first button withdraws to the booked time; after
  // calling off, it books that time again.
  const bookedAnew =
    status === 'proposed'
      ? t('invitation.keepTime', 'Keep the booked time')
      : t('invitation.bookAgain', 'Book it again')
  // An accepted booking leaves only calling off and, where offered, another time. Otherwise the
  // answer already given is disabled but stays visible, so the guest can still change to the other
  // one. The loading sign appears on the button whose answer is on its way.
  return (
    <div className="flex flex-wrap gap-2">
      {!(isBooked && status === 'accepted') && (
        <div className="grid flex-1 sm:flex-none">
          <Button
            size="lg"
            variant="primary"
            icon={Check}
            disabled={status === 'accepted'}
            loading={sending === 'accepted'}
            onClick={() => onAnswer('accepted')}
          >
            {isBooked ? bookedAnew : t('calendar.accept', 'Accept')}
          </Button>
        </div>
      )}
      <Button
        size="lg"
        disabled={status === 'declined'}
        loading={sending === 'declined'}
        onClick={() => onAnswer('declined')}
      >
        {isBooked ? t('invitation.callOff', 'Call it off') : t('calendar.decline', 'Decline')}
      </Button>
      {onPropose && (
        <Button size="lg" variant="ghost" onClick={onPropose}>
          {t('invitation.otherTime', 'Another time')}
        </Button>
      )}
    </div>
  )
}

/**
 * With noreferrer the browser doesn't tell the page that is opened where the guest came from,
 * which would include the address of this page. The look is that of a button, but as a link it can
 * also be opened in a new tab.
 */
function ButtonLink({ address, isMain = true, children }: { address: string; isMain?: boolean; children: ReactNode }) {
  return (
    <a
      href={address}
      rel="noopener noreferrer"
      className={classes(
        'inline-flex h-10 items-center rounded-md px-4 text-base font-medium shadow-xs pointer-coarse:h-11',
        buttonVariants[isMain ? 'primary' : 'secondary'],
      )}
    >
      {children}
    </a>
  )
}

/**
 * The icon only decorates, so screen readers skip it. Without min-w-0 a long word or address would
 * widen the row instead of breaking.
 */
function Line({ icon: Icon, children }: { icon: LucideIcon; children: ReactNode }) {
  return (
    <li className="flex gap-3">
      <Icon size={18} className="mt-0.5 shrink-0 text-subtle-foreground" aria-hidden />
      <span className="min-w-0 flex-1 wrap-break-word">{children}</span>
    </li>
  )
}

/** Where it is. Whoever comes from elsewhere reads the hour there, too. */
function Place({ event, hasClock }: { event: Invitation; hasClock: boolean }) {
  const { i18n } = useTranslation('comms')
  const { start, end, timezone, location: place } = event
  // False without hasClock, which the page denies to events of whole days, as they have no hour,
  // and to those with a way to join. An empty result from timeThere leaves the second line out
  // too.
  const there = hasClock && timeThere(start, end, timezone, { locale: i18n.language })
  return (
    <Line icon={MapPin}>
      {place}
      {there && <span className="block text-sm text-muted-foreground">{there}</span>}
    </Line>
  )
}
