import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { hideMark } from './drawMark'

/** From here on a pixel of the page is large enough to be seen, and a little later its lines are. */
const threshold = 8
const strongest = 0.35

/** The pixels of the page, once somebody looks as close as that. */
export function PixelGrid({ view }: { view: StageView }) {
  const grid = useRef<HTMLDivElement>(null)
  useLayoutEffect(
    () =>
      view.onFrame(() => {
        const node = grid.current
        const { camera, store, state } = view.design
        const { zoom } = camera
        if (!node) return
        const { width = 0, height = 0, isEndless } = store.page(state.get().pageId) ?? {}
        hideMark(node, zoom < threshold || !!isEndless)
        if (node.hidden) return
        const { x, y } = camera.worldToScreen(0, 0)
        node.dataset.zoom = String(Math.round(zoom * 100))
        node.style.opacity = String(Math.min(strongest, 0.15 + (zoom - threshold) / 80))
        node.style.backgroundSize = `${zoom}px ${zoom}px`
        node.style.backgroundPosition = `${x}px ${y}px`
        const [right, bottom] = [camera.viewportWidth - x - width * zoom, camera.viewportHeight - y - height * zoom]
        node.style.clipPath = `inset(${[y, right, bottom, x].map((side) => `${Math.max(0, side)}px`).join(' ')})`
      }),
    [view],
  )
  return (
    <div
      ref={grid}
      hidden
      data-pixel-grid="legacy"
      className="absolute inset-0 text-muted-foreground bg-[linear-gradient(to_right,currentColor_1px,transparent_1px),linear-gradient(to_bottom,currentColor_1px,transparent_1px)]"
    />
  )
}
