import { ZoomIn, ZoomOut } from 'lucide-react'
import { type MouseEvent, type ReactNode, type TouchEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

const most = 8
type Spot = { x: number; y: number }

/** How far two fingers are apart, and where their middle is. */
function between({ touches }: TouchEvent) {
  const [one, other] = [touches[0], touches[1]]
  if (!one || !other) return undefined
  const { clientX: x, clientY: y } = one
  return {
    distance: Math.hypot(x - other.clientX, y - other.clientY),
    x: (x + other.clientX) / 2,
    y: (y + other.clientY) / 2,
  }
}

/** Something whose details people look at closely, such as a plan on a phone: by two fingers, two clicks or the buttons. */
export function Zoomable({ children }: { children: ReactNode }) {
  const { t } = useTranslation('portals')
  const box = useRef<HTMLDivElement>(null)
  const pinch = useRef<{ distance: number; zoom: number }>(undefined)
  const [zoom, setZoom] = useState(1)
  /** What lies at a spot of the window stays there. */
  const zoomTo = (wanted: number, at?: Spot) => {
    const element = box.current
    if (!element) return
    const next = Math.min(most, Math.max(1, wanted))
    const { left, top, width, height } = element.getBoundingClientRect()
    const [x, y] = at ? [at.x - left, at.y - top] : [width / 2, height / 2]
    const place = { x: (element.scrollLeft + x) / zoom, y: (element.scrollTop + y) / zoom }
    flushSync(() => setZoom(next))
    element.scrollTo({ left: place.x * next - x, top: place.y * next - y, behavior: 'instant' })
  }
  const follow = (event: TouchEvent) => {
    const now = between(event)
    if (now && pinch.current) zoomTo((pinch.current.zoom * now.distance) / pinch.current.distance, now)
  }
  const size = `${zoom * 100}%`
  return (
    <>
      {/* The buttons do the same for the keyboard. */}
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
      <div
        ref={box}
        dir="ltr"
        onDoubleClick={({ clientX: x, clientY: y }: MouseEvent) => zoomTo(zoom > 1 ? 1 : 3, { x, y })}
        onTouchStart={(event) => {
          const start = between(event)
          pinch.current = start && { distance: start.distance, zoom }
        }}
        onTouchMove={follow}
        className="size-full touch-pan-x touch-pan-y overflow-auto overscroll-contain"
      >
        <div className="relative" style={{ width: size, height: size }}>
          {children}
        </div>
      </div>
      <div className="absolute end-2 bottom-2 flex rounded-md bg-popover shadow-sm">
        <IconButton
          icon={ZoomOut}
          label={t('portal.zoomOut', 'Zoom out')}
          disabled={zoom === 1}
          onClick={() => zoomTo(zoom / 2)}
        />
        <IconButton
          icon={ZoomIn}
          label={t('portal.zoomIn', 'Zoom in')}
          disabled={zoom === most}
          onClick={() => zoomTo(zoom * 2)}
        />
      </div>
    </>
  )
}
