import { useLayoutEffect, useRef } from 'react'
import { type ConnectorEnd, endPoint } from '~/modules/canvas/stage/gestures/connectorGesture'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import { drawMark } from './drawMark'
import { frameOf, pointOf } from './selectionShape'

const sides = [
  { x: 0.5, y: 0 },
  { x: 1, y: 0.5 },
  { x: 0.5, y: 1 },
  { x: 0, y: 0.5 },
]
const radius = 4
const ends: ConnectorEnd[] = ['from', 'to']

/** While a connector is drawn, the places at which it can begin; of a chosen one, its ends, by which it is led elsewhere. */
export function ConnectorMarks({ view, chosenId }: { view: StageView; chosenId: string | undefined }) {
  const { t } = useTranslation('editor')
  const isDrawing = usePart(view.design.state, ({ tool }) => tool === 'connector')
  const points = useRef<SVGPathElement>(null)
  const root = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (!isDrawing && !chosenId) return undefined
    const place = () => {
      const { hoveredId } = view.marks
      const frame = isDrawing && hoveredId ? frameOf(view, hoveredId) : undefined
      const dots = frame ? sides.map((side) => pointOf(frame, side)) : []
      const around = `a${radius} ${radius} 0 1 0`
      drawMark(
        points.current,
        dots.map(({ x, y }) => `M${x - radius} ${y}${around} ${2 * radius} 0${around} ${-2 * radius} 0Z`).join(''),
      )
      const chosen = chosenId ? view.preview.find(chosenId) : undefined
      for (const node of root.current?.children ?? []) {
        if (!chosen || !(node instanceof HTMLElement)) continue
        const end = endPoint(chosen, node.dataset.end === 'from')
        const { x, y } = view.design.camera.worldToScreen(end.x, end.y)
        node.style.transform = `translate(${x}px, ${y}px) translate(-50%, -50%)`
      }
    }
    place()
    return view.onFrame(place)
  }, [view, isDrawing, chosenId])
  return (
    <>
      {isDrawing && (
        <svg className="absolute inset-0 size-full fill-card stroke-primary stroke-[1.5]" aria-hidden="true">
          <path ref={points} />
        </svg>
      )}
      {chosenId && (
        <div ref={root}>
          {ends.map((end) => (
            <span
              key={end}
              data-handle="end"
              data-end={end}
              title={t('whiteboard.moveEnd', 'Drag to join it to something else')}
              className="pointer-events-auto absolute top-0 left-0 flex size-4 cursor-grab items-center justify-center pointer-coarse:size-9"
            >
              <span className="size-2.5 rounded-full border-[1.5px] border-primary bg-white shadow-xs pointer-coarse:size-3.5" />
            </span>
          ))}
        </div>
      )}
    </>
  )
}
