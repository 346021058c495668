import { useEffect, useState } from 'react'
import { type Peer, useCall } from '~/modules/meetings/services/call/callState'
import { callActions } from '~/modules/meetings/services/call/runningCall'
import { MeetingOthersTile } from '~/modules/meetings/services/tiles/MeetingOthersTile'
import { MeetingScreenTile } from '~/modules/meetings/services/tiles/MeetingScreenTile'
import { MeetingVideoTile } from '~/modules/meetings/services/tiles/MeetingVideoTile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { gridOf, tileCount, useStageLayout } from './useStageLayout'

/** Draws anew only when this person begins or ends to speak, or changes something. */
function PersonTile({ id, isPip }: { id: string; isPip?: boolean }) {
  const isSelf = useCall((call) => call.own.id === id)
  const person = useCall((call) => (call.own.id === id ? call.own : call.peers.find((peer) => peer.id === id)))
  const isSpeaking = useCall((call) => call.speaking.has(id))
  const color = useCall((call) => call.color)
  return person && <MeetingVideoTile participant={person} color={color} {...{ isSpeaking, isSelf, isPip }} />
}

/** Everybody in the meeting, or a shared screen with the people beside it. */
export function Stage() {
  const { t } = useTranslation('meeting')
  const { isPhone, isUpright } = useStageLayout()
  const ownId = useCall((call) => call.own.id)
  const peers = useCall((call) => call.peers)
  const shown = useCall((call) => call.shown)
  const sharing = peers.find(({ screen }) => screen)
  const count = peers.length + 1
  const room = tileCount(count, isPhone ? 4 : sharing ? 6 : 9)
  useEffect(() => callActions.setRoom(room - 1), [room])
  const tiles = [...shown.slice(0, room - 1), ownId]
  const others = peers.filter(({ id }) => !tiles.includes(id))
  const label = t('people', 'People')
  if (sharing) return <Shared {...{ sharing, tiles, others, isUpright, label }} />
  if (count <= 2) {
    const [other] = peers
    return (
      <ul aria-label={label} className="relative min-h-0 flex-1 px-2 md:px-4">
        <li className="size-full">
          <PersonTile id={other?.id ?? ownId} />
        </li>
        {other && (
          <li className="absolute end-5 bottom-3 md:end-7">
            <PersonTile id={ownId} isPip />
          </li>
        )}
      </ul>
    )
  }
  const { columns, rows } = gridOf(tiles.length + Number(others.length > 0), isUpright)
  return (
    <ul
      aria-label={label}
      className="grid min-h-0 flex-1 gap-2 px-2 md:gap-3 md:px-4"
      style={{
        // Halves, so that the last row can stand in the middle.
        gridTemplateColumns: `repeat(${2 * columns}, minmax(0, 1fr))`,
        gridTemplateRows: `repeat(${rows}, minmax(0, 1fr))`,
      }}
    >
      <Tiles tiles={tiles} others={others} columns={columns} />
    </ul>
  )
}

type TilesProps = { tiles: string[]; others: Peer[]; /** Of a grid that counts in halves. */ columns?: number }

function Tiles({ tiles, others, columns }: TilesProps) {
  const left = columns ? (tiles.length + Number(others.length > 0)) % columns : 0
  const placeOf = (index: number) => {
    if (!columns) return undefined
    const isFirstOfLast = left > 0 && index === tiles.length + Number(others.length > 0) - left
    return { gridColumn: isFirstOfLast ? `${columns - left + 1} / span 2` : 'span 2' }
  }
  return (
    <>
      {tiles.map((id, index) => (
        <li key={id} className="min-h-0 min-w-0" style={placeOf(index)}>
          <PersonTile id={id} />
        </li>
      ))}
      {others.length > 0 && (
        <li className="min-h-0 min-w-0" style={placeOf(tiles.length)}>
          <MeetingOthersTile count={others.length} participants={others} />
        </li>
      )}
    </>
  )
}

type SharedProps = TilesProps & { sharing: Peer; isUpright: boolean; label: string }

/** The screen whole, and a strip of people exactly as high; below it on upright windows. */
function Shared({ sharing, tiles, others, isUpright, label }: SharedProps) {
  const [shape, setShape] = useState(16 / 9)
  const count = tiles.length + Number(others.length > 0)
  const people = <Tiles tiles={tiles} others={others} />
  if (isUpright) {
    return (
      <div className="flex min-h-0 flex-1 flex-col gap-2 px-2">
        <div className="max-h-3/5 w-full shrink-0" style={{ aspectRatio: shape }}>
          <MeetingScreenTile participant={sharing} onShape={setShape} />
        </div>
        <ul aria-label={label} className="grid min-h-0 flex-1 auto-rows-fr grid-cols-2 gap-2">
          {people}
        </ul>
      </div>
    )
  }
  // Few people have wide tiles, many have narrow ones: each about as high as a camera would have it.
  const strip = `clamp(140px, ${Math.round(83 / count)}cqw, 240px)`
  return (
    <div className="@container-size mx-4 flex min-h-0 flex-1 items-center">
      <div className="flex w-full gap-3" style={{ height: `min(100cqh, calc((100cqw - ${strip} - 12px) / ${shape}))` }}>
        <div className="min-w-0 flex-1">
          <MeetingScreenTile participant={sharing} onShape={setShape} />
        </div>
        <ul aria-label={label} className="grid auto-rows-fr gap-2" style={{ width: strip }}>
          {people}
        </ul>
      </div>
    </div>
  )
}
