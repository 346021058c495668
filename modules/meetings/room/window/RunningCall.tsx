import { Maximize2 } from 'lucide-react'
import { useEffect } from 'react'
import { Link, useNavigate } from 'react-router'
import { CallStanding } from '~/modules/meetings/services/call/CallStanding'
import { type Call, type Peer, useCall } from '~/modules/meetings/services/call/callState'
import { MicrophoneButton } from '~/modules/meetings/services/call/MicrophoneButton'
import { callActions, leaveCall } from '~/modules/meetings/services/call/runningCall'
import { MeetingScreenTile } from '~/modules/meetings/services/tiles/MeetingScreenTile'
import { MeetingVideoTile } from '~/modules/meetings/services/tiles/MeetingVideoTile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { Knocking } from '~/modules/meetings/room/Knocking'
import { WindowBox } from './WindowBox'

/** A shared screen, else who spoke last, else whoever is there. */
function inView({ peers, speaking, shown, own }: Call): Peer {
  return (
    peers.find(({ screen }) => screen) ??
    peers.find(({ id }) => speaking.has(id)) ??
    peers.find(({ id }) => id === shown[0]) ??
    own
  )
}

/** Who speaks, and what one needs at hand meanwhile. */
export function RunningCall({ address }: { address: string }) {
  const { t } = useTranslation('meeting')
  const navigate = useNavigate()
  const isPhone = useMatchMedia('(max-width: 47.99rem)')
  const title = useCall((call) => call.title)
  const color = useCall((call) => call.color)
  const person = useCall(inView)
  useEffect(() => callActions.watch(person.id), [person.id])
  const isSelf = useCall((call) => inView(call) === call.own)
  const goBack = () => void navigate(address)
  const back = t('backToMeeting', 'Back to the meeting')
  const leave = (
    <Button variant="danger" size="sm" onClick={() => leaveCall()}>
      {t('leave', 'Leave')}
    </Button>
  )
  if (isPhone) {
    return (
      <WindowBox>
        <Knocking isSmall />
        <div className="flex h-11 items-center gap-2 ps-4 pe-2">
          <Link to={address} className="min-w-0 flex-1 truncate text-sm font-medium">
            {title}
          </Link>
          <CallStanding />
          <MicrophoneButton />
          {leave}
        </div>
      </WindowBox>
    )
  }
  return (
    <WindowBox>
      <Knocking isSmall />
      <button type="button" aria-label={back} title={back} onClick={goBack} className="block h-29 w-full">
        {person.screen && !isSelf ? (
          <MeetingScreenTile participant={person} />
        ) : (
          <MeetingVideoTile participant={person} color={color} isSelf={isSelf} />
        )}
      </button>
      <div className="flex h-11 items-center gap-1 px-1.5">
        <MicrophoneButton />
        <IconButton icon={Maximize2} label={back} onClick={goBack} />
        <span className="flex min-w-0 flex-1 px-1">
          <CallStanding />
        </span>
        {leave}
      </div>
    </WindowBox>
  )
}
