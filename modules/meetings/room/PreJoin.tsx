import { Mic, MicOff, Settings, Video, VideoOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { Door } from '~/modules/meetings/services/call/callServer'
import { currentCall, useCall } from '~/modules/meetings/services/call/callState'
import { joinCall, prepareCall } from '~/modules/meetings/services/call/runningCall'
import { askToLeaveCall } from '~/modules/meetings/services/call/askToLeaveCall'
import { DevicesDialog } from '~/modules/meetings/services/devices/DevicesDialog'
import { SoundLevel } from '~/modules/meetings/services/devices/SoundLevel'
import { useJoinMedia } from '~/modules/meetings/services/devices/useJoinMedia'
import { CameraBackdrop } from '~/modules/meetings/services/tiles/CameraBackdrop'
import { VideoTrackView } from '~/modules/meetings/services/tiles/VideoTrackView'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Problem } from '~/shared/ui/Problem'
import { TextField } from '~/shared/ui/TextField'
import { useNow } from '~/shared/ui/useNow'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { beginsOn } from '~/modules/meetings/services/beginsOn'
import { CallButton } from '~/modules/meetings/services/call/CallButton'
import { howToAllow } from '~/modules/meetings/services/devices/deviceWords'
import { Frame } from './Frame'
import { RecordedBy } from './RecordedBy'
import { usePrejoinPresence } from './usePrejoinPresence'

type Media = ReturnType<typeof useJoinMedia>

type Props = { code: string; invitation?: string; door?: Door; onCancel?: () => void }

/** The door of a meeting: how one looks and sounds, who is there, and one button. */
export function PreJoin({ code, invitation, door, onCancel }: Props) {
  const { t } = useTranslation('meeting')
  const media = useJoinMedia()
  const phase = useCall((call) => call.phase)
  const [typedName, setName] = usePersistedState('zorvex:guest-name', '')
  const name = door?.invitedName ?? typedName
  const [passcode, setPasscode] = useState('')
  const [problem, setProblem] = useState<{ field?: 'name' | 'passcode'; text: string }>()
  const [isElsewhere, setElsewhere] = useState(false)
  const presence = usePrejoinPresence(code)
  useEffect(prepareCall, [])
  const known = door ?? currentCall()
  const isGuest = door ? !door.isColleague : currentCall().isGuest
  const isListening = !media.isOpening && !media.audio && !media.video

  async function join(isMoving: boolean) {
    if (isGuest && !name.trim()) return setProblem({ field: 'name', text: t('nameless', 'Enter your name') })
    if (door?.needsPasscode && !passcode.trim())
      return setProblem({ field: 'passcode', text: t('codeless', 'Enter the passcode') })
    setProblem(undefined)
    if (!(await askToLeaveCall(t, code))) return
    const { title, color } = known
    const wish = { code, invitation, title, color, isGuest, isMoving, takeMedia: media.release }
    try {
      const outcome = await joinCall({ ...wish, ...(isGuest && { name: name.trim() }), ...(passcode && { passcode }) })
      if (outcome === 'elsewhere') setElsewhere(true)
    } catch (error) {
      const text = error instanceof Error ? error.message : ''
      setProblem({ text, ...(door?.needsPasscode && { field: 'passcode' as const }) })
    }
  }

  const isWaiting = phase === 'waiting'
  return (
    <Frame>
      <form
        className="flex h-full w-full max-w-260 flex-col px-5 lg:h-auto lg:flex-row lg:items-center lg:gap-12"
        onSubmit={(event) => event.preventDefault()}
      >
        <header className="pt-6 pb-5 lg:hidden">
          <Heading title={known.title} door={door} presence={presence} />
        </header>
        <Preview {...{ media, name, isListening, isGuest }} color={known.color} />
        <div className="grid gap-4 pt-5 pb-8 lg:w-80 lg:py-0">
          <RecordedBy name={door?.recordedBy} />
          <div className="mb-2 hidden lg:block">
            <Heading title={known.title} door={door} presence={presence} />
          </div>
          {isWaiting ? (
            <output className="rounded-md bg-card px-4 py-3 text-center text-base">
              {t('waiting', 'Waiting to be let in')}
            </output>
          ) : isElsewhere ? (
            <>
              <p className="text-sm">
                {t('isElsewhere', 'You are in this meeting already, in another window. Do you want to move here?')}
              </p>
              <Button variant="primary" size="lg" loading={phase === 'joining'} onClick={() => join(true)}>
                {t('moveHere', 'Move here')}
              </Button>
            </>
          ) : (
            <>
              {isGuest && !door?.invitedName && (
                <TextField
                  label={t('yourName', 'Your name')}
                  autoComplete="name"
                  maxLength={80}
                  value={name}
                  onChange={setName}
                  problem={problem?.field === 'name' ? problem.text : undefined}
                />
              )}
              {door?.needsPasscode && (
                <TextField
                  label={t('passcode', 'Passcode')}
                  autoComplete="off"
                  maxLength={40}
                  value={passcode}
                  onChange={setPasscode}
                  problem={problem?.field === 'passcode' ? problem.text : undefined}
                />
              )}
              {problem && !problem.field && <Problem>{problem.text}</Problem>}
              <Button
                type="submit"
                variant="primary"
                size="lg"
                loading={phase === 'joining'}
                onClick={() => join(false)}
              >
                {door?.entry === 'knock'
                  ? t('askToJoin', 'Ask to join')
                  : isListening
                    ? t('joinAndListen', 'Join and listen')
                    : t('join', 'Join')}
              </Button>
            </>
          )}
          {onCancel && (
            <Button variant="ghost" onClick={onCancel}>
              {t('cancel', 'Cancel')}
            </Button>
          )}
        </div>
      </form>
    </Frame>
  )
}

type HeadingProps = { title: string; door?: Door; presence: ReturnType<typeof usePrejoinPresence> }

function Heading({ title, door, presence: { admittedCount, lobbyCount, loading } }: HeadingProps) {
  const { t, i18n } = useTranslation('meeting')
  const now = useNow()
  const begin = door?.beginsAt ? new Date(door.beginsAt) : undefined
  const inside =
    admittedCount === 0
      ? begin && begin > now
        ? beginsOn(t, i18n.language, begin)
        : t('nobodyThere', 'Nobody is there yet')
      : t('countInside', {
          count: admittedCount,
          defaultValue_one: '{{count}} person is in the meeting',
          defaultValue_other: '{{count}} people are in the meeting',
        })
  const waiting =
    lobbyCount > 0 &&
    t('countWaiting', {
      count: lobbyCount,
      defaultValue_one: '{{count}} person is waiting',
      defaultValue_other: '{{count}} people are waiting',
    })
  return (
    <>
      {door?.company && (
        <p className="flex items-center gap-2 text-sm text-muted-foreground">
          <Avatar name={door.company} url={door.logo} size={20} shape="square" />
          {door.company}
        </p>
      )}
      <h1 className="heading mt-2 text-xl">{title}</h1>
      <p className="mt-1 min-h-5 text-sm text-muted-foreground">
        {!loading && [inside, waiting].filter(Boolean).join(' · ')}
      </p>
    </>
  )
}

type PreviewProps = { media: Media; name: string; color: string | null; isListening: boolean; isGuest: boolean }

function Preview({ media, name, color, isListening, isGuest }: PreviewProps) {
  const { t } = useTranslation('meeting')
  const [isChoosing, setChoosing] = useState(false)
  const { audio, video, isMuted, isOpening } = media
  const isSilent = !isOpening && (isMuted || !audio)
  const isHidden = !isOpening && !video
  return (
    <div className="relative isolate min-h-0 flex-1 overflow-hidden rounded-lg bg-card lg:aspect-video lg:w-160 lg:flex-none">
      {video ? (
        <VideoTrackView track={video} isMirrored />
      ) : isListening ? (
        <div className="absolute inset-0 flex flex-col items-center justify-center gap-2 px-8 pb-16 text-center">
          <h2 className="heading text-lg">{t('bothRefused', 'Your microphone and camera are not allowed')}</h2>
          <p className="max-w-sm text-sm text-muted-foreground">{howToAllow(t)}</p>
        </div>
      ) : (
        !isOpening && <CameraBackdrop name={name || t('you', 'You')} color={color} />
      )}
      {audio && !isMuted && <SoundLevel track={audio} />}
      <div className="absolute inset-x-0 bottom-3 flex justify-center gap-2">
        <CallButton
          icon={isSilent ? MicOff : Mic}
          state={isSilent ? 'off' : undefined}
          label={isSilent ? t('unmute', 'Turn on microphone') : t('mute', 'Mute')}
          disabled={isOpening}
          onClick={() => void media.turnMicrophone(isSilent)}
        />
        <CallButton
          icon={isHidden ? VideoOff : Video}
          state={isHidden ? 'off' : undefined}
          label={isHidden ? t('startCamera', 'Start camera') : t('stopCamera', 'Stop camera')}
          disabled={isOpening}
          onClick={() => void media.turnCamera(!video)}
        />
        <CallButton
          icon={Settings}
          label={t('devices', 'Camera, microphone and speaker')}
          onClick={() => setChoosing(true)}
        />
      </div>
      {isChoosing && (
        <DevicesDialog
          camera={video}
          isGuest={isGuest}
          onClose={() => setChoosing(false)}
          onChange={(changes) => void media.change(changes)}
        />
      )}
    </div>
  )
}
