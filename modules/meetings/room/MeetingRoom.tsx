import { Minimize2 } from 'lucide-react'
import { Suspense, useEffect, useState } from 'react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { CallClock } from '~/modules/meetings/services/call/CallClock'
import { callActions } from '~/modules/meetings/services/call/runningCall'
import { useInkPage } from '~/modules/meetings/services/useInkPage'
import { readMediaDevicePreferences } from '~/modules/meetings/services/media/mediaDevicePreferences'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { bar, ConnectionBanner } from './ConnectionBanner'
import { Knocking } from './Knocking'
import { MeetingControls } from './MeetingControls'
import { MergedAudioPill } from './MergedAudioPill'
import { PanelToggles, type RoomPanelName } from './panels/PanelToggles'
import { ParticipantsPanel } from './panels/ParticipantsPanel'
import { FloatingReactions } from './Reactions'
import { RecordedBy } from './RecordedBy'
import { RecordedNotice } from './RecordedNotice'
import { Stage } from './Stage'
import { WebinarState } from './WebinarState'
import { useMeetingTabTitle } from './useMeetingTabTitle'
import { useWaitingMusic } from './useWaitingMusic'

// It asks as a member. Guests load nothing of it.
const NotetakerStatusPill = lazyPart(() => import('./NotetakerStatusPill').then((file) => file.NotetakerStatusPill))

const MeetingNotesButton = lazyPart(() => import('./MeetingNotesButton').then((file) => file.MeetingNotesButton))

const LiveCaptionsPanel = lazyPart(() => import('./panels/LiveCaptionsPanel').then((file) => file.LiveCaptionsPanel))
const MeetingChatPanel = lazyPart(() => import('./panels/MeetingChatPanel').then((file) => file.MeetingChatPanel))
const AiSmartPanel = lazyPart(() => import('./panels/AiSmartPanel').then((file) => file.AiSmartPanel))
const loadNotes = () => import('~/modules/meetings/services/words/meetingNotes')

/** A running meeting, over the whole window. */
export function MeetingRoom({ onMinimise }: { onMinimise?: () => void }) {
  const { t } = useTranslation('meeting')
  const title = useCall((call) => call.title)
  const count = useCall((call) => call.peers.length + 1)
  const knocking = useCall((call) => call.people.find(({ state }) => state === 'waiting')?.name)
  const sources = useCall((call) => call.mixedSources)
  const code = useCall((call) => call.code)
  const isRecorded = useCall((call) => call.recordedBy !== null)
  const isGuest = useCall((call) => call.isGuest)
  const isWebinar = useCall((call) => call.format === 'webinar')
  const [panel, setPanel] = useState<RoomPanelName | undefined>(() =>
    readMediaDevicePreferences().autoCaptions ? 'captions' : undefined,
  )
  const close = () => setPanel(undefined)
  const toggle = (name: RoomPanelName) => setPanel(panel === name ? undefined : name)
  useEffect(() => {
    if (panel === 'captions' || panel === 'ai') callActions.wantWords()
    if (panel === 'ai') void loadNotes().then((file) => file.takeNotes())
  }, [panel])
  useMeetingTabTitle({
    isActive: true,
    meetingTitle: title,
    attentionMessage: knocking && t('knocks', '{{name}} wants to join', { name: knocking }),
  })
  useWaitingMusic(count === 1)
  useInkPage()
  return (
    <div className="on-ink flex h-dvh">
      <main className="flex min-w-0 flex-1 flex-col">
        <header className="flex h-14 shrink-0 items-center gap-2 px-4 md:gap-3">
          <h1 className="heading truncate text-lg text-nowrap">{title}</h1>
          <CallClock />
          {isWebinar && (
            <span className="flex min-w-0 items-center gap-3 max-md:hidden">
              <WebinarState />
            </span>
          )}
          <RecordedBy />
          {!isRecorded && <MergedAudioPill sourceCount={sources} />}
          {!isGuest && (
            <Suspense fallback={null}>
              <NotetakerStatusPill meetingCode={code} />
            </Suspense>
          )}
          <span className="flex-1" />
          {!isGuest && (
            <Suspense fallback={null}>
              <MeetingNotesButton />
            </Suspense>
          )}
          {onMinimise && (
            // On phones it stands in the menu below.
            <span className="inline-flex max-md:hidden">
              <IconButton
                icon={Minimize2}
                iconSize={18}
                label={t('minimise', 'Continue in a small window')}
                onClick={onMinimise}
              />
            </span>
          )}
          <PanelToggles open={panel} onToggle={toggle} />
        </header>
        {isWebinar && (
          <div className="flex shrink-0 items-center justify-between gap-3 px-4 pb-2 md:hidden">
            <WebinarState />
          </div>
        )}
        <RecordedNotice />
        <div className="relative flex min-h-0 flex-1 flex-col">
          <Notices />
          <Knocking />
          <Stage />
        </div>
        <MeetingControls onMinimise={onMinimise} />
      </main>
      <ParticipantsPanel isOpen={panel === 'people'} onClose={close} />
      {(panel === 'captions' || panel === 'chat' || panel === 'ai') && (
        <Suspense fallback={null}>
          {panel === 'captions' && <LiveCaptionsPanel isOpen onClose={close} />}
          {panel === 'chat' && <MeetingChatPanel isOpen onClose={close} />}
          {panel === 'ai' && <AiSmartPanel isOpen onClose={close} />}
        </Suspense>
      )}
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
          text: t('isSilenced', 'The sound is off here, because somebody beside you has it on.'),
          button: t('soundOn', 'Turn sound on'),
          act: () => callActions.silence(false),
        }
      : name && {
          text: t('sameRoom', 'You seem to be sitting beside {{name}}. One laptop with sound is enough.', { name }),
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
    knocked: t('knocks', '{{name}} wants to join', news),
  }
  return (
    <p aria-live="polite" className="sr-only">
      {news && words?.[news.kind]}
    </p>
  )
}
