import { type PointerEvent, useEffect, useRef } from 'react'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { followHandle, pointOf } from '~/modules/photos/stage/followHandle'
import { SquareHandle } from '~/modules/photos/stage/Handles'
import { toStage } from '~/modules/photos/stage/view'
import { useObservable } from '~/shared/editor/observable'
import { moveCorners } from './fittingCommands'
import { followFitting } from './followFitting'
import { cubeFaces } from './meshes'
import { roundedQuadPath } from './quads'

/** The design as it will lie in the photo, with its corners to be dragged. */
export function FittingOverlay() {
  const editor = usePhotoEditor()
  const fitting = useObservable(editor.fitting)
  const view = useObservable(editor.view)
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => (canvas.current ? followFitting(editor, canvas.current) : undefined), [editor])
  if (!fitting) return null
  const { corners, opacity, projection, box } = fitting
  const [a, b, c, d] = corners.map(({ x, y }) => toStage(view, { x, y, width: 0, height: 0 }))
  if (!a || !b || !c || !d) return null
  const faces = projection === 'cube' ? cubeFaces([a, b, c, d], box).filter(({ visible }) => visible) : []
  const drag = (event: PointerEvent<SVGElement>, corner?: number) => {
    const from = pointOf(editor, event)
    followHandle(editor, event, ({ x, y }) => moveCorners(editor, fitting, { x: x - from.x, y: y - from.y }, corner))
  }
  return (
    <>
      <canvas ref={canvas} className="pointer-events-none absolute inset-0 size-full" style={{ opacity }} />
      <svg aria-hidden className="pointer-events-none absolute inset-0 size-full overflow-visible">
        <path
          d={roundedQuadPath([a, b, c, d], 0)}
          data-fitting
          className="pointer-events-auto cursor-move touch-none fill-transparent stroke-primary"
          strokeWidth={1.5}
          onPointerDown={(event) => drag(event)}
        />
        {faces.map(({ name, corners: own }) => (
          <path key={name} d={roundedQuadPath(own, 0)} className="fill-none stroke-primary" strokeWidth={1} />
        ))}
        {[a, b, c, d].map(({ x, y }, at) => (
          <SquareHandle
            key={['start', 'end', 'below-end', 'below-start'][at]}
            name={`fitting-${at}`}
            {...{ x, y }}
            base={3.5}
            cursor="crosshair"
            onDragStart={(event) => drag(event, at)}
          />
        ))}
      </svg>
    </>
  )
}
