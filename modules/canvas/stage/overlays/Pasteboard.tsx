import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { drawMark } from './drawMark'

type Area = { left: number; top: number; right: number; bottom: number }

/** All of a view but these pages, which may lie over each other: in strips from one edge of a page to the next. */
function outlineAround(pages: Area[], width: number, height: number): string {
  const seen = pages
    .filter(({ left, top, right, bottom }) => left < width && top < height && right > 0 && bottom > 0)
    .toSorted((first, second) => first.top - second.top)
  const edges = [0, width, ...seen.flatMap(({ left, right }) => [Math.max(0, left), Math.min(width, right)])]
  const ordered = edges.toSorted((first, second) => first - second)
  return ordered
    .slice(1)
    .flatMap((end, index) => {
      const start = ordered[index] ?? 0
      if (start === end) return []
      const strip: string[] = []
      let from = 0
      for (const { left, top, right, bottom } of [...seen, { left: 0, top: height, right: width, bottom: height }]) {
        if (left > start || right < end) continue
        if (top > from) strip.push(`M${start} ${from}H${end}V${top}H${start}Z`)
        from = Math.max(from, bottom)
      }
      return strip
    })
    .join('')
}

/** Dims what reaches over the edges of the page: it is kept, but shows on no screen and no paper. */
export function Pasteboard({ view }: { view: StageView }) {
  const shade = useRef<SVGPathElement>(null)
  useLayoutEffect(() => {
    const { store, state, camera } = view.design
    return view.onFrame(() => {
      if (store.page(state.get().pageId)?.isEndless) return
      const pages = [{ pageId: state.get().pageId, x: 0, y: 0 }, ...view.neighbours.get()].map(({ pageId, x, y }) => {
        const { width = 0, height = 0 } = store.page(pageId) ?? {}
        const [start, end] = [camera.worldToScreen(x, y), camera.worldToScreen(x + width, y + height)]
        return { left: start.x, top: start.y, right: end.x, bottom: end.y }
      })
      drawMark(shade.current, outlineAround(pages, camera.viewportWidth, camera.viewportHeight))
    })
  }, [view])
  return (
    <svg className="absolute inset-0 size-full fill-stage/75" aria-hidden="true">
      <path ref={shade} />
    </svg>
  )
}
