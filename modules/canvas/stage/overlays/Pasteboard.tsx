import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { drawMark } from './drawMark'

/** Dims what reaches over the edges of the page: it is kept, but shows on no screen and no paper. */
export function Pasteboard({ view }: { view: StageView }) {
  const shade = useRef<SVGPathElement>(null)
  useLayoutEffect(() => {
    const { store, state, camera } = view.design
    return view.onFrame(() => {
      const { width = 0, height = 0 } = store.page(state.get().pageId) ?? {}
      const [start, end] = [camera.worldToScreen(0, 0), camera.worldToScreen(width, height)]
      const all = `M0 0H${camera.viewportWidth}V${camera.viewportHeight}H0Z`
      drawMark(shade.current, `${all}M${start.x} ${start.y}H${end.x}V${end.y}H${start.x}Z`)
    })
  }, [view])
  return (
    <svg className="absolute inset-0 size-full fill-stage/75" aria-hidden="true">
      <path ref={shade} fillRule="evenodd" />
    </svg>
  )
}
