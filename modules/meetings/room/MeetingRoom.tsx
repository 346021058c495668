import { Minimize2, Users } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { CallClock } from '~/modules/meetings/services/call/CallClock'
import { callActions } from '~/modules/meetings/services/call/runningCall'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Tooltip } from '~/shared/ui/Tooltip'
import { bar, ConnectionBanner } from './ConnectionBanner'
import { useInkPage } from './Frame'
import { MeetingControls } from './MeetingControls'
import { MergedAudioPill } from './MergedAudioPill'
import { Participants } from './Participants'
import { FloatingReactions } from './Reactions'
import { Stage } from './Stage'
import { useMeetingTabTitle } from './useMeetingTabTitle'
import { useWaitingMusic } from './useWaitingMusic'

// It asks as a member. Guests load nothing of it.
const NotetakerStatusPill = lazyPart(() => import('./NotetakerStatusPill').then((file) => file.NotetakerStatusPill))

/** A running meeting, over the whole window. */
export function MeetingRoom({ onMinimise }: { onMinimise?: () => void }) {
  const { t } = useTranslation('meeting')
  const title = useCall((call) => call.title)
  const count = useCall((call) => call.peers.length + 1)
  const knocking = useCall((call) => call.people.find(({ state }) => state === 'waiting')?.name)
  const waiting = useCall((call) => call.people.filter(({ state }) => state === 'waiting').length)
  const sources = useCall((call) => call.mixedSources)
  const code = useCall((call) => call.code)
  const isGuest = useCall((call) => call.isGuest)
  const [hasPeople, showPeople] = useState(false)
  useMeetingTabTitle({
    isActive: true,
    meetingTitle: title,
    attentionMessage: knocking && t('knocks', '{{name}} knocks', { name: knocking }),
  })
  useWaitingMusic(count === 1)
  useInkPage()
  const words = t('participants', 'Participants')
  return (
    <div className="on-ink flex h-dvh">
      <main className="flex min-w-0 flex-1 flex-col">
        <header className="flex h-14 shrink-0 items-center gap-3 px-4">
          <h1 className="heading truncate text-lg text-nowrap">{title}</h1>
          <CallClock />
          <MergedAudioPill sourceCount={sources} />
          {!isGuest && (
            <Suspense fallback={null}>
              <NotetakerStatusPill meetingCode={code} />
            </Suspense>
          )}
          <span className="flex-1" />
          {onMinimise && (
            <IconButton
              icon={Minimize2}
              iconSize={18}
              label={t('minimise', 'Go on in a small window')}
              onClick={onMinimise}
            />
          )}
          <Tooltip text={words}>
            <button
              type="button"
              aria-label={`${words}: ${count}`}
              aria-pressed={hasPeople}
              onClick={() => showPeople(!hasPeople)}
              className={classes(
                'touch-target relative inline-flex h-8 min-w-8 shrink-0 items-center justify-center gap-1.5 rounded-md px-2 text-sm font-medium',
                hasPeople
                  ? 'bg-primary-soft text-primary-text'
                  : 'text-muted-foreground hover:bg-hover hover:text-foreground',
              )}
            >
              <Users size={18} aria-hidden />
              <span className="tnum">{count}</span>
              {waiting > 0 && !hasPeople && (
                <span className="tnum flex h-5 min-w-5 items-center justify-center rounded-full bg-amber px-1 text-xs font-semibold text-frame">
                  {waiting}
                </span>
              )}
            </button>
          </Tooltip>
        </header>
        <div className="relative flex min-h-0 flex-1 flex-col">
          <Notices />
          <Stage />
        </div>
        <MeetingControls onMinimise={onMinimise} />
      </main>
      {hasPeople && <Participants onClose={() => showPeople(false)} />}
      <FloatingReactions />
      <ReadAloud />
    </div>
  )
}

/** What is wrong with the line or the sound, and the click that mends it. */
function Notices() {
  const { t } = useTranslation('meeting')
  const connection = useCall((call) => call.connection)
  const name = useCall((call) => call.peers.find(({ id }) => id === call.sameRoomPeer)?.name)
  const isSilenced = useCall((call) => call.isSilenced)
  const isUnsent = useCall((call) => call.hasSilentMicrophone && call.hasMicrophone)
  if (connection !== 'connected')
    return <ConnectionBanner connectionState={connection} onReconnect={callActions.reconnect} />
  const notice = isUnsent
    ? {
        text: t('microphoneUnsent', 'Nobody hears you: your microphone could not be sent.'),
        button: t('tryAgain', 'Try again'),
        act: callActions.resendMicrophone,
      }
    : isSilenced
      ? {
          text: t('isSilenced', 'The sound is off here, since somebody beside you has it on.'),
          button: t('soundOn', 'Turn sound on'),
          act: () => callActions.silence(false),
        }
      : name && {
          text: t('sameRoom', 'You seem to sit beside {{name}}. One laptop with sound is enough.', { name }),
          button: t('soundOff', 'Turn sound off here'),
          act: () => callActions.silence(true),
        }
  if (!notice) return null
  return (
    <output className={`${bar} bg-amber-soft text-amber-text`}>
      <span className="truncate">{notice.text}</span>
      <Button size="sm" variant="soft" onClick={notice.act}>
        {notice.button}
      </Button>
    </output>
  )
}

function ReadAloud() {
  const { t } = useTranslation('meeting')
  const news = useCall((call) => call.news)
  const words = news && {
    came: t('news.came', '{{name}} has joined', news),
    went: t('news.went', '{{name}} has left', news),
    hand: t('news.hand', '{{name}} raises a hand', news),
    knocked: t('knocks', '{{name}} knocks', news),
  }
  return (
    <p aria-live="polite" className="sr-only">
      {news && words?.[news.kind]}
    </p>
  )
}
