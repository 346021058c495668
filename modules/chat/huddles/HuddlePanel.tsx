/*
 * Draws the running call above a conversation: a header with standing, calling notice and
 * controls, and below it, unless folded, a shared screen and a tile for each participant. The
 * parts read the call through useCall and act on it through callActions, leaveCall and
 * useCallDevices, so no call state is handed down between them. Folding swaps the tiles for small
 * faces in the header. Seats in the call have ids of their own, which Tiles and useFaceOf
 * translate into user ids before they look up an order or a picture.
 */
import { move } from '@dnd-kit/helpers'
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, ChevronUp, Headphones, MonitorUp, Settings, Video, VideoOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { type Peer, useCall } from '~/modules/meetings/services/call/callState'
import { CallStanding } from '~/modules/meetings/services/call/CallStanding'
import { MicrophoneButton } from '~/modules/meetings/services/call/MicrophoneButton'
import { callActions, leaveCall } from '~/modules/meetings/services/call/runningCall'
import { useShowsCall } from '~/modules/meetings/services/call/shownCall'
import { canShareScreen, useCallDevices } from '~/modules/meetings/services/call/useCallDevices'
import { DevicesDialog } from '~/modules/meetings/services/devices/DevicesDialog'
import { readMediaDevicePreferences } from '~/modules/meetings/services/media/mediaDevicePreferences'
import { DraggableParticipantTile } from '~/modules/meetings/services/tiles/DraggableParticipantTile'
import { MeetingScreenTile } from '~/modules/meetings/services/tiles/MeetingScreenTile'
import { SpeakingAvatar } from '~/modules/meetings/services/tiles/SpeakingAvatar'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DragArea } from '~/shared/ui/DragArea'
import { IconButton } from '~/shared/ui/IconButton'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { useShortcut } from '~/shared/ui/useShortcut'
import { type ChatChannel, othersIn, type People } from '~/modules/chat/channels/channel'
import { huddlesQuery } from './huddlesData'

/** The running huddle, above the conversation that it belongs to. */
export function HuddlePanel({ channel, people }: { channel: ChatChannel; people: People }) {
  const { t } = useTranslation('meeting')
  // The key names no channel, so one folded state serves the panels of all conversations.
  const [isFolded, setFolded] = usePersistedState('zorvex:huddle-folded', false)
  const connection = useCall((call) => call.connection)
  // The first peer with a screen gets the large tile; a second one who shares at the same time
  // does not. The person's own screen isn't looked for here, as own is kept apart from peers.
  const sharing = useCall((call) => call.peers.find(({ screen }) => screen))
  useShowsCall()
  // Everybody has a tile here.
  useEffect(() => callActions.setRoom(24), [])
  return (
    <section aria-label={t('huddle.running', 'Huddle')} className="dark shrink-0">
      <div className="on-ink @container">
        <header className="flex h-11 items-center gap-1 ps-4 pe-2 @md:gap-2 md:ps-6">
          <Headphones size={16} className="me-1 shrink-0 text-green-text" aria-hidden />
          {isFolded ? (
            <Faces people={people} />
          ) : (
            <h2 className="text-sm font-semibold @max-md:sr-only">{t('huddle.running', 'Huddle')}</h2>
          )}
          <CallStanding />
          <Calling channel={channel} people={people} />
          {connection === 'disconnected' && (
            <Button size="xs" variant="soft" onClick={callActions.reconnect}>
              {t('tryAgain', 'Try again')}
            </Button>
          )}
          <span className="flex-1" />
          <Controls />
          <IconButton
            icon={isFolded ? ChevronDown : ChevronUp}
            label={isFolded ? t('huddle.unfold', 'Show people') : t('huddle.fold', 'Hide people')}
            aria-expanded={!isFolded}
            onClick={() => setFolded(!isFolded)}
          />
        </header>
        {!isFolded && (
          <div
            className={classes(
              'overflow-y-auto px-4 pb-3 md:px-6',
              sharing ? 'max-h-[calc(36dvh+9rem)]' : 'max-h-[45dvh]',
            )}
          >
            {sharing && (
              <div className="mx-auto mb-2 aspect-video max-h-[36dvh] max-w-full">
                <MeetingScreenTile participant={sharing} />
              </div>
            )}
            <Tiles people={people} />
          </div>
        )}
      </div>
    </section>
  )
}

/** Whoever calls a colleague hears what becomes of it. */
function Calling({ channel, people }: { channel: ChatChannel; people: People }) {
  const { t } = useTranslation('meeting')
  const userId = useUserId()
  const { data } = useQuery(huddlesQuery(useWorkspaceId()))
  // Undefined while the query loads, when the channel has no open huddle, and when its huddle
  // calls nobody. In each case nothing is shown.
  const rings = data?.find(({ channelId }) => channelId === channel.id)?.rings
  const [other = ''] = othersIn(channel, userId)
  const name = people.get(other)?.shortName ?? ''
  const hasDeclined = rings?.declined.includes(other)
  // Only the caller sees the notice. notFor holds those who came as well as those who declined, so
  // by itself it would hide a refusal too, and hasDeclined lets that through. When a calls b: b
  // absent from notFor shows the calling text, b in both notFor and declined shows the refusal,
  // and b in notFor alone has come, so nothing is shown.
  if (rings?.from !== userId || (rings.notFor.includes(other) && !hasDeclined)) return null
  return (
    <output className="truncate text-sm text-muted-foreground">
      {hasDeclined
        ? t('huddle.cannotTalk', '{{name}} can’t talk now', { name })
        : t('huddle.calling', 'Calling {{name}}…', { name })}
    </output>
  )
}

/**
 * Returns a function from a seat's id to a picture: the seat leads to a userId in the call's own
 * people, and that to the person as the chat knows them. If either step finds nothing, the result
 * is undefined.
 */
const useFaceOf = (people: People) => {
  const known = useCall((call) => call.people)
  return (id: string) => people.get(known.find((one) => one.id === id)?.userId ?? '')?.avatar_url
}

/** In the order that this person gave them; who comes later stands last. */
function Tiles({ people }: { people: People }) {
  const { t } = useTranslation('meeting')
  const own = useCall((call) => call.own)
  const peers = useCall((call) => call.peers)
  const speaking = useCall((call) => call.speaking)
  const faceOf = useFaceOf(people)
  const order = useCall((call) => call.order)
  const known = useCall((call) => call.people)
  // Own stands first on purpose of the sort below: toSorted is stable, so among those without a
  // place of their own the person comes before the peers, and the peers keep their sequence.
  const present = [own, ...peers]
  // Whoever comes back has another seat.
  const personOf = (id: string) => known.find((one) => one.id === id)?.userId ?? id
  // order holds person ids, not seat ids. Whoever isn't in it gets order.length, one past the last
  // index: with order [a, b], b has place 1 and a newcomer c has place 2.
  const placeOf = (id: string) => (order.includes(personOf(id)) ? order.indexOf(personOf(id)) : order.length)
  const ids = present.map(({ id }) => id).toSorted((one, other) => placeOf(one) - placeOf(other))
  // A finished drag moves seat ids but stores person ids, so the arrangement still fits somebody
  // who leaves and returns on another seat. A cancelled drag changes nothing.
  return (
    <DragArea onDragEnd={(event) => !event.canceled && callActions.arrange(move(ids, event).map(personOf))}>
      <ul
        aria-label={t('people', 'People')}
        className="mx-auto grid max-w-page grid-cols-[repeat(auto-fill,minmax(140px,1fr))] gap-2 @3xl:grid-cols-[repeat(auto-fill,minmax(180px,1fr))]"
      >
        {ids.map((id, index) => {
          // The cast holds because ids was made from present in this same render, so the search
          // has a match for each id.
          const participant = present.find((one) => one.id === id) as Peer
          return (
            <DraggableParticipantTile
              key={id}
              {...{ participant, index }}
              isSelf={id === own.id}
              isSpeaking={speaking.has(id)}
              avatarUrl={faceOf(id)}
            />
          )
        })}
      </ul>
    </DragArea>
  )
}

/**
 * Stands in for the tiles while the panel is folded. It shows own first and then the peers as the
 * call lists them, without the order made by dragging.
 */
function Faces({ people }: { people: People }) {
  const own = useCall((call) => call.own)
  const peers = useCall((call) => call.peers)
  const speaking = useCall((call) => call.speaking)
  const faceOf = useFaceOf(people)
  return (
    <span className="flex min-w-0 gap-1.5 overflow-hidden p-0.5">
      {[own, ...peers].map(({ id, name, isMuted }) => (
        <SpeakingAvatar
          key={id}
          displayName={name}
          avatarUrl={faceOf(id)}
          isSpeaking={speaking.has(id)}
          isMuted={isMuted}
        />
      ))}
    </span>
  )
}

/**
 * The person's own buttons. They read from own what is switched on and leave the switching to
 * useCallDevices. The devices dialog is mounted only while isChoosing is true, so each opening
 * begins with fresh state.
 */
function Controls() {
  const { t } = useTranslation('meeting')
  const own = useCall((call) => call.own)
  const [isChoosing, setChoosing] = useState(false)
  const { toggleMicrophone, toggleCamera, toggleScreen, change } = useCallDevices()
  // The preference is read at the press and not while rendering, so a change to it counts from the
  // next press without a new render.
  useShortcut('M', () => {
    if (readMediaDevicePreferences().allowShortcutMute) void toggleMicrophone()
  })
  return (
    <>
      <MicrophoneButton shortcut="M" />
      <IconButton
        icon={own.video ? Video : VideoOff}
        label={own.video ? t('stopCamera', 'Stop camera') : t('startCamera', 'Start camera')}
        onClick={toggleCamera}
      />
      {canShareScreen() && (
        <IconButton
          icon={MonitorUp}
          aria-pressed={Boolean(own.screen)}
          label={own.screen ? t('stopScreen', 'Stop sharing') : t('shareScreen', 'Share screen')}
          onClick={toggleScreen}
        />
      )}
      <span className="hidden @md:inline-flex">
        <IconButton
          icon={Settings}
          label={t('devices', 'Camera, microphone and speaker')}
          onClick={() => setChoosing(true)}
        />
      </span>
      <Button variant="danger" size="sm" onClick={() => leaveCall()}>
        {t('leave', 'Leave')}
      </Button>
      {isChoosing && (
        <DevicesDialog
          camera={own.video}
          isGuest={false}
          onClose={() => setChoosing(false)}
          onChange={(changes) => void change(changes)}
        />
      )}
    </>
  )
}
