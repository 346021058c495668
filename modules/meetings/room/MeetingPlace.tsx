import { useQuery } from '@tanstack/react-query'
import { PhoneOff } from 'lucide-react'
import { Suspense, useEffect, useState, type ReactNode } from 'react'
import { readDoor, type SeatState } from '~/modules/meetings/services/call/callServer'
import { useCall } from '~/modules/meetings/services/call/callState'
import { useIsReturning } from '~/modules/meetings/services/call/returnToCall'
import { forgetCall, leaveCall } from '~/modules/meetings/services/call/runningCall'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { httpStatusOf } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { Frame } from './Frame'
import { MeetingRoom } from './MeetingRoom'
import { PreJoin } from './PreJoin'

// These ask as a member. Guests load nothing of them.
const FollowUpOfHost = lazyPart(() => import('./FollowUpOfHost').then((file) => file.FollowUpOfHost))
const NotesOfMeeting = lazyPart(() =>
  import('~/modules/meetings/services/NotesOfMeeting').then((file) => file.NotesOfMeeting),
)

type Props = {
  code: string
  /** The end of the link by which a guest was invited. */
  invitation?: string
  /** The way back to the pages around it. Guests have none. */
  onMinimise?: () => void
}

/** Where the link of a meeting leads: its door, then its room, then how it ended. */
export function MeetingPlace({ code, invitation, onMinimise }: Props) {
  const { t } = useTranslation('meeting')
  const phase = useCall((call) => (call.code === code ? call.phase : 'none'))
  const ending = useCall((call) => call.ending)
  const isGuest = useCall((call) => call.isGuest)
  const wasHost = useCall((call) => call.role === 'host') && !isGuest
  const isReturning = useIsReturning()
  const door = useQuery({
    queryKey: ['meeting-door', code],
    queryFn: () => readDoor(code, invitation),
    enabled: phase === 'none' && !isReturning,
    retry: 1,
    staleTime: 0,
  })
  const [visit, setVisit] = useState(0)
  useEffect(() => forgetCall, [])
  usePageTitle(door.data?.title ?? t('untitled', 'Meeting'))
  if (phase === 'inside') return <MeetingRoom onMinimise={onMinimise} />
  const back = onMinimise && (
    <Button variant="ghost" onClick={onMinimise}>
      {t('backToPages', 'Back to my work')}
    </Button>
  )
  if (phase === 'ended') {
    return (
      <Sentence text={endingWords(t, ending)}>
        {(ending === 'left' || ending === 'moved' || ending === 'declined') && (
          <Button
            onClick={() => {
              forgetCall()
              setVisit(visit + 1)
            }}
          >
            {ending === 'declined' ? t('askAgain', 'Ask again') : t('joinAgain', 'Join again')}
          </Button>
        )}
        {!isGuest && (
          <Suspense fallback={null}>
            <NotesOfMeeting recordId={code} isJustOver />
          </Suspense>
        )}
        {back}
        {wasHost && (
          <Suspense fallback={null}>
            <FollowUpOfHost code={code} />
          </Suspense>
        )}
      </Sentence>
    )
  }
  const { data, error } = door
  if (data?.entry === 'over' || data?.entry === 'removed' || data?.entry === 'closed') {
    const words = {
      over: endingWords(t, 'ended'),
      removed: endingWords(t, 'removed'),
      closed: t('closedMeeting', 'Only people who were invited can join this meeting.'),
    }
    return (
      <Sentence text={words[data.entry]}>
        {data.entry === 'over' && data.isColleague && (
          <Suspense fallback={null}>
            <NotesOfMeeting recordId={code} />
          </Suspense>
        )}
        {back}
      </Sentence>
    )
  }
  if (!isReturning && (data || phase === 'joining' || phase === 'waiting'))
    return (
      <PreJoin
        key={visit}
        {...{ code, invitation, door: data }}
        onCancel={phase === 'waiting' ? () => leaveCall() : onMinimise}
      />
    )
  if (error) {
    const isGone = httpStatusOf(error) === 404
    return (
      <Sentence
        text={
          isGone
            ? t('noMeeting', 'This meeting does not take place. It was called off, or its link has changed.')
            : t('doorFailed', 'The meeting could not be reached.')
        }
      >
        {!isGone && (
          <Button loading={door.isFetching} onClick={() => door.refetch()}>
            {t('tryAgain', 'Try again')}
          </Button>
        )}
        {back}
      </Sentence>
    )
  }
  return (
    <Frame>
      <div className="w-full max-w-160 px-5">
        <Skeleton size="panel" rows={6} />
      </div>
    </Frame>
  )
}

function endingWords(t: ReturnType<typeof useTranslation>['t'], ending: SeatState | undefined): string {
  if (ending === 'ended') return t('isOver', 'This meeting is over.')
  if (ending === 'removed') return t('wasRemoved', 'The host has removed you from this meeting.')
  if (ending === 'declined') return t('wasDeclined', 'The host could not let you in just now.')
  if (ending === 'moved') return t('hasMoved', 'The meeting continues in your other window.')
  return t('hasLeft', 'You have left the meeting.')
}

const Sentence = ({ text, children }: { text: string; children?: ReactNode }) => (
  <Frame>
    <div className="grid max-w-md justify-items-center gap-5 px-6 text-center">
      <PhoneOff size={28} className="text-muted-foreground" aria-hidden />
      <h1 className="heading text-xl">{text}</h1>
      <div className="flex flex-wrap justify-center gap-2">{children}</div>
    </div>
  </Frame>
)
