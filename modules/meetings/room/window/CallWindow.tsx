import { Maximize2, Mic, MicOff, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { Link, useLocation, useNavigate } from 'react-router'
import { CallClock } from '~/modules/meetings/services/call/CallClock'
import { type Call, type Peer, useCall } from '~/modules/meetings/services/call/callState'
import { forgetReturn, type LeftCall, useLeftCall } from '~/modules/meetings/services/call/returnToCall'
import { callActions, leaveCall } from '~/modules/meetings/services/call/runningCall'
import { MeetingScreenTile } from '~/modules/meetings/services/tiles/MeetingScreenTile'
import { MeetingVideoTile } from '~/modules/meetings/services/tiles/MeetingVideoTile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useWindowPlace } from './windowPlace'

const roomOf = (code: string) => `/chat/meet/${code}`

/** Keeps a running call at hand on all other pages, and offers the way back after a reload. */
export function CallWindow() {
  const { pathname } = useLocation()
  const code = useCall((call) => (call.phase === 'inside' ? call.code : undefined))
  const left = useLeftCall()
  const place = useWindowPlace()
  if (pathname.startsWith('/chat/meet/') || (!code && !left)) return null
  const drawn = code ? <Running code={code} /> : left && <Return left={left} />
  if (place) return createPortal(drawn, place)
  return <div className="fixed start-4 bottom-4 z-dock w-52">{drawn}</div>
}

const Box = ({ children }: { children: ReactNode }) => (
  <div className="dark md:mx-2 md:mt-2">
    <div className="on-ink overflow-hidden md:rounded-lg md:shadow-md">{children}</div>
  </div>
)

/** A shared screen, else who spoke last, else whoever is there. */
function inView({ peers, speaking, shown, own }: Call): Peer {
  return (
    peers.find(({ screen }) => screen) ??
    peers.find(({ id }) => speaking.has(id)) ??
    peers.find(({ id }) => id === shown[0]) ??
    own
  )
}

function Running({ code }: { code: string }) {
  const { t } = useTranslation('meeting')
  const navigate = useNavigate()
  const isPhone = useMatchMedia('(max-width: 47.99rem)')
  const title = useCall((call) => call.title)
  const color = useCall((call) => call.color)
  const isMuted = useCall((call) => call.own.isMuted)
  const connection = useCall((call) => call.connection)
  const person = useCall(inView)
  const isSelf = useCall((call) => inView(call) === call.own)
  const goBack = () => void navigate(roomOf(code))
  const back = t('backToMeeting', 'Back to the meeting')
  const time =
    connection === 'connected' ? (
      <CallClock />
    ) : (
      <output className="truncate text-xs text-amber-text">
        {connection === 'reconnecting'
          ? t('i18n.reconnecting', 'Reconnecting...')
          : t('i18n.connectionLost', 'Connection lost')}
      </output>
    )
  const mute = (
    <IconButton
      icon={isMuted ? MicOff : Mic}
      label={isMuted ? t('unmute', 'Turn on microphone') : t('mute', 'Mute')}
      onClick={callActions.toggleMute}
    />
  )
  const leave = (
    <Button variant="danger" size="sm" onClick={leaveCall}>
      {t('leave', 'Leave')}
    </Button>
  )
  if (isPhone) {
    return (
      <Box>
        <div className="flex h-11 items-center gap-2 ps-4 pe-2">
          <Link to={roomOf(code)} className="min-w-0 flex-1 truncate text-sm font-medium">
            {title}
          </Link>
          {time}
          {mute}
          {leave}
        </div>
      </Box>
    )
  }
  return (
    <Box>
      <button type="button" aria-label={back} title={back} onClick={goBack} className="block h-29 w-full">
        {person.screen && !isSelf ? (
          <MeetingScreenTile participant={person} />
        ) : (
          <MeetingVideoTile participant={person} color={color} isSelf={isSelf} />
        )}
      </button>
      <div className="flex h-11 items-center gap-1 px-1.5">
        {mute}
        <IconButton icon={Maximize2} label={back} onClick={goBack} />
        <span className="flex min-w-0 flex-1 px-1">{time}</span>
        {leave}
      </div>
    </Box>
  )
}

function Return({ left: { code, title } }: { left: LeftCall }) {
  const { t } = useTranslation('meeting')
  return (
    <Box>
      <div className="flex items-center gap-1 py-2 ps-3 pe-1.5">
        <Link to={roomOf(code)} onClick={forgetReturn} className="min-w-0 flex-1 text-sm font-medium hover:underline">
          {t('returnToMeeting', 'Return to the meeting')}
          <span className="block truncate text-xs font-normal text-muted-foreground">{title}</span>
        </Link>
        <IconButton icon={X} size="sm" label={t('dismiss', 'Do not return')} onClick={forgetReturn} />
      </div>
    </Box>
  )
}
