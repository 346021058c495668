import { useLayoutEffect, useRef } from 'react'
import type { StageView } from '~/modules/canvas/stage/stageView'

/** Between two dots, in units of the board. */
const distance = 24
/** Where they lie closer than this they would be a grey veil. */
const [faint, clear] = [0.25, 0.4]

/** What lies below everything on a whiteboard: dots, by which one sees how far one has gone. */
export function BoardGround({ view }: { view: StageView }) {
  const dots = useRef<HTMLDivElement>(null)
  useLayoutEffect(
    () =>
      view.onFrame(() => {
        const { camera } = view.design
        const node = dots.current
        if (!node) return
        const { x, y } = camera.worldToScreen(0, 0)
        const step = distance * camera.zoom
        node.style.opacity = String(Math.min(1, Math.max(0, (camera.zoom - faint) / (clear - faint))))
        node.style.backgroundSize = `${step}px ${step}px`
        node.style.backgroundPosition = `${x - step / 2}px ${y - step / 2}px`
      }),
    [view],
  )
  return (
    <div className="absolute inset-0 bg-background">
      <div
        ref={dots}
        className="absolute inset-0 text-foreground/15 bg-[radial-gradient(circle,currentColor_1px,transparent_1.4px)]"
      />
    </div>
  )
}
