import { useState, type KeyboardEvent, type PointerEvent } from 'react'
import type { BlurRegion } from '~/modules/create/shortVideos/captions/captions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import { moveRegion, newRegion, resizeRegion } from './blurRegions'
import type { CaptionPlayer } from './captionPlayer'

type Props = {
  regions: BlurRegion[]
  onChange: (regions: BlurRegion[]) => void
  chosen: string | undefined
  onChoose: (id: string | undefined) => void
  player: CaptionPlayer
  duration: number
}

const arrows: Record<string, [x: number, y: number]> = {
  ArrowLeft: [-0.02, 0],
  ArrowRight: [0.02, 0],
  ArrowUp: [0, -0.02],
  ArrowDown: [0, 0.02],
}

/** Follows the pointer over the whole page until it is let go. */
function follow(onMove: (event: globalThis.PointerEvent) => void, onEnd?: () => void): void {
  const end = () => {
    document.removeEventListener('pointermove', onMove)
    document.removeEventListener('pointerup', end)
    document.removeEventListener('pointercancel', end)
    onEnd?.()
  }
  document.addEventListener('pointermove', onMove)
  document.addEventListener('pointerup', end)
  document.addEventListener('pointercancel', end)
}

/** The blurred fields above the film. A new one is drawn where there is none. */
export function BlurFields({ regions, onChange, chosen, onChoose, player, duration }: Props) {
  const { t } = useTranslation('glinto')
  const [drawn, setDrawn] = useState<BlurRegion>()
  const seen = usePart(player.time, (time) =>
    regions
      .filter(({ id, startTime, endTime }) => id === chosen || (startTime <= time && time <= endTime))
      .map(({ id }) => id)
      .join(),
  )
  const put = (next: BlurRegion) => onChange(regions.map((region) => (region.id === next.id ? next : region)))
  const drag = (event: PointerEvent<HTMLElement>, region: BlurRegion, change: typeof moveRegion) => {
    event.preventDefault()
    event.stopPropagation()
    player.pause()
    onChoose(region.id)
    const frame = event.currentTarget.closest('[data-film-frame]')?.getBoundingClientRect()
    if (!frame) return
    const { clientX, clientY } = event
    follow((moved) =>
      put(change(region, (moved.clientX - clientX) / frame.width, (moved.clientY - clientY) / frame.height)),
    )
  }
  const draw = (event: PointerEvent<HTMLDivElement>) => {
    if (event.button !== 0) return
    event.preventDefault()
    player.pause()
    onChoose(undefined)
    const frame = event.currentTarget.getBoundingClientRect()
    const placeOf = ({ clientX, clientY }: { clientX: number; clientY: number }): [number, number] => [
      Math.min(1, Math.max(0, (clientX - frame.left) / frame.width)),
      Math.min(1, Math.max(0, (clientY - frame.top) / frame.height)),
    ]
    const begin = placeOf(event)
    let last: BlurRegion | undefined
    follow(
      (moved) => {
        // A press alone draws nothing.
        if (!last && Math.hypot(moved.clientX - event.clientX, moved.clientY - event.clientY) < 8) return
        last = newRegion(player.time.get(), duration, [begin, placeOf(moved)])
        setDrawn(last)
      },
      () => {
        setDrawn(undefined)
        if (!last) return
        onChange([...regions, last])
        onChoose(last.id)
      },
    )
  }
  const press = (event: KeyboardEvent, region: BlurRegion) => {
    const arrow = arrows[event.key]
    if (arrow) put((event.shiftKey ? resizeRegion : moveRegion)(region, ...arrow))
    else if (event.key === 'Delete' || event.key === 'Backspace') onChange(regions.filter(({ id }) => id !== region.id))
    else return
    event.preventDefault()
    event.stopPropagation()
  }
  const ids = seen.split(',')
  return (
    <div data-film-frame onPointerDown={draw} className="absolute inset-0 cursor-crosshair touch-none">
      {[...regions.filter(({ id }) => ids.includes(id)), ...(drawn ? [drawn] : [])].map((region) => (
        <button
          key={region.id}
          type="button"
          aria-pressed={region.id === chosen}
          aria-label={t('captions.field', 'Blurred field')}
          onPointerDown={(event) => drag(event, region, moveRegion)}
          onKeyDown={(event) => press(event, region)}
          style={{
            left: `${region.x * 100}%`,
            top: `${region.y * 100}%`,
            width: `${region.width * 100}%`,
            height: `${region.height * 100}%`,
          }}
          className={`absolute cursor-move border-2 ${region.id === chosen ? 'border-primary' : 'border-white'}`}
        >
          <span
            aria-hidden
            onPointerDown={(event) => drag(event, region, resizeRegion)}
            className="touch-target absolute -right-1.5 -bottom-1.5 size-3 cursor-nwse-resize rounded-full border border-primary bg-white"
          />
        </button>
      ))}
    </div>
  )
}
