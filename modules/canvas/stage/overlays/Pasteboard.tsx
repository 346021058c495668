import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { drawMark } from './drawMark'

/** Dims what reaches over the edges of the page: it is kept, but shows on no screen and no paper. */
export function Pasteboard({ view }: { view: StageView }) {
  const shade = useRef<SVGPathElement>(null)
  useLayoutEffect(() => {
    const { store, state, camera } = view.design
    return view.onFrame(() => {
      const pages = [{ pageId: state.get().pageId, x: 0, y: 0 }, ...view.neighbours.get()].map(({ pageId, x, y }) => {
        const { width = 0, height = 0 } = store.page(pageId) ?? {}
        const [start, end] = [camera.worldToScreen(x, y), camera.worldToScreen(x + width, y + height)]
        return `M${start.x} ${start.y}H${end.x}V${end.y}H${start.x}Z`
      })
      drawMark(shade.current, `M0 0H${camera.viewportWidth}V${camera.viewportHeight}H0Z${pages.join('')}`)
    })
  }, [view])
  return (
    <svg className="absolute inset-0 size-full fill-stage/75" aria-hidden="true">
      <path ref={shade} fillRule="evenodd" />
    </svg>
  )
}
