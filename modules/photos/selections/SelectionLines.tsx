import { useEffect, useRef } from 'react'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { toStage } from '~/modules/photos/stage/view'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'

/** The dashed line around what is selected. The worker draws it, so that the page never waits for it. */
function SelectedLine() {
  const { desk, view, room } = usePhotoEditor()
  const host = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // A canvas can be handed over only once.
    const canvas = document.createElement('canvas')
    canvas.style.cssText = 'position:absolute;inset:0;width:100%;height:100%'
    host.current?.append(canvas)
    const drawn = canvas.transferControlToOffscreen()
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    void desk.ask({ kind: 'line', canvas: drawn, isStill }, [drawn])
    const follow = () => {
      const ratio = devicePixelRatio
      void desk.ask({ kind: 'view', ...view.get(), ...room.get(), ratio })
    }
    follow()
    const stops = [view.subscribe(follow), room.subscribe(follow)]
    return () => {
      stops.forEach((stop) => stop())
      canvas.remove()
    }
  }, [desk, view, room])
  return <div ref={host} data-selected className="pointer-events-none absolute inset-0" />
}

/** The outline that is being drawn. */
function DrawnLine() {
  const { outline, view } = usePhotoEditor()
  const drawn = useObservable(outline)
  const shown = useObservable(view)
  if (!drawn) return null
  const line = { fill: 'none', strokeWidth: 1.5 }
  const placesOf = (points: Point[]) =>
    points.map(({ x, y }) => `${x * shown.zoom + shown.x},${y * shown.zoom + shown.y}`).join(' ')
  if (drawn.kind === 'stroke')
    return (
      <svg className="pointer-events-none absolute inset-0 size-full text-primary opacity-40">
        <polyline
          points={placesOf(drawn.points)}
          fill="none"
          stroke="currentColor"
          strokeWidth={drawn.width * shown.zoom}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </svg>
    )
  const draw = (more: object) => {
    if (drawn.kind === 'line') return <polyline points={placesOf(drawn.points)} {...line} {...more} />
    const { x, y, width, height } = toStage(shown, drawn.box)
    if (drawn.kind === 'rectangle') return <rect {...{ x, y, width, height }} {...line} {...more} />
    const [rx, ry] = [width / 2, height / 2]
    return <ellipse cx={x + rx} cy={y + ry} rx={rx} ry={ry} {...line} {...more} />
  }
  return (
    <svg className="pointer-events-none absolute inset-0 size-full">
      {draw({ stroke: 'white' })}
      {draw({ stroke: 'black', strokeDasharray: '5 5' })}
    </svg>
  )
}

/** Where somebody has pointed, until the answer is there. */
function TapMarker({ position: { x, y } }: { position: Point }) {
  return (
    <span
      className="pointer-events-none absolute z-sticky -ms-4.5 -mt-4.5 size-9 animate-pop rounded-full border-2 border-white shadow-md"
      style={{ left: x, top: y }}
    />
  )
}

/** What the stamp copies. */
const CopiedMarker = ({ position: { x, y } }: { position: Point }) => (
  <svg className="pointer-events-none absolute size-px overflow-visible" style={{ left: x, top: y }}>
    <path d="M-8 0H8M0 -8V8" stroke="white" strokeWidth={3} />
    <path d="M-8 0H8M0 -8V8" stroke="black" strokeWidth={1} />
  </svg>
)

export function SelectionLines() {
  const { selection, view, tapped, tool, copySource } = usePhotoEditor()
  const { source } = useObservable(copySource)
  const copied = useObservable(tool) === 'clone-stamp' ? source : undefined
  const shown = useObservable(view)
  const point = useObservable(tapped)
  const isAny = useObservable(selection) !== undefined
  return (
    <>
      {isAny && <SelectedLine />}
      <DrawnLine />
      {copied && <CopiedMarker position={toStage(shown, { ...copied, width: 0, height: 0 })} />}
      {point && <TapMarker position={toStage(shown, { ...point, width: 0, height: 0 })} />}
    </>
  )
}
