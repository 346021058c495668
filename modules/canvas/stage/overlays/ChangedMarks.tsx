import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { multiply } from '~/shared/drawing/vectors/geometry'
import { usePart } from '~/shared/editor/observable'
import { drawMark } from './drawMark'
import { frameOf, outlineOf } from './selectionShape'

const width = 7
/** Around a whole page of changes a mark at each would hide them. */
const mostMarks = 100

/** Shows for a moment what was changed for the person. */
export function ChangedMarks({ view }: { view: StageView }) {
  const ids = usePart(view.design.state, ({ markedIds }) => markedIds)
  const path = useRef<SVGPathElement>(null)
  useLayoutEffect(() => {
    if (!ids) return undefined
    const place = () => {
      // Around the frame, which stays to be seen.
      const out = width / 2 / view.design.camera.zoom
      const outlines = ids.slice(0, mostMarks).map((id) => {
        const frame = frameOf(view, id)
        const corner = { a: 1, b: 0, c: 0, d: 1, e: -out, f: -out }
        return outlineOf(
          frame && {
            matrix: multiply(frame.matrix, corner),
            width: frame.width + 2 * out,
            height: frame.height + 2 * out,
          },
        )
      })
      drawMark(path.current, outlines.join(''))
    }
    place()
    return view.onFrame(place)
  }, [view, ids])
  if (!ids) return null
  return (
    <svg className="absolute inset-0 size-full fill-none stroke-purple/30" strokeWidth={width} aria-hidden="true">
      <path ref={path} />
    </svg>
  )
}
