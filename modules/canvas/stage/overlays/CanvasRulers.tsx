import { useLayoutEffect, useRef } from 'react'
import { pixelsPerUnit, rulerTickSteps } from '~/modules/canvas/document/rulerUnits'
import { useRulers } from '~/modules/canvas/editor/useRulers'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { boxAfter } from '~/shared/drawing/vectors/geometry'
import { classes } from '~/shared/ui/classes'
import { hideMark } from './drawMark'
import { selectionFrame } from './selectionShape'

/** On the screen. */
export const rulerSize = 24

type Scale = { /** Where the page begins. */ start: number; length: number; /** Of a unit. */ size: number }

function drawTicks(
  canvas: HTMLCanvasElement,
  isDown: boolean,
  { start, length, size }: Scale,
  steps: ReturnType<typeof rulerTickSteps>,
) {
  const density = window.devicePixelRatio || 1
  const [width, height] = isDown ? [rulerSize, length] : [length, rulerSize]
  canvas.width = width * density
  canvas.height = height * density
  const context = canvas.getContext('2d')
  if (!context) return
  context.scale(density, density)
  // Down the side, numbers are read from above.
  if (isDown) context.transform(0, 1, 1, 0, 0, 0)
  const { color, fontFamily } = getComputedStyle(canvas)
  Object.assign(context, { fillStyle: color, strokeStyle: color, font: `10px ${fontFamily}`, lineWidth: 1 })
  context.beginPath()
  const first = Math.floor(-start / size / steps.minor)
  const last = Math.ceil((length - start) / size / steps.minor)
  for (let tick = first; tick <= last; tick += 1) {
    const value = tick * steps.minor
    const at = Math.round(start + value * size) + 0.5
    const isMajor = Math.abs(value / steps.major - Math.round(value / steps.major)) < 1e-6
    context.moveTo(at, rulerSize)
    context.lineTo(at, isMajor ? 6 : rulerSize - 6)
    if (!isMajor) continue
    const words = String(Math.round(value * 100) / 100)
    if (isDown) {
      context.save()
      context.transform(1, 0, 0, -1, at + 3, 6)
      context.fillText(words, 0, 0)
      context.restore()
    } else context.fillText(words, at + 3, 12)
  }
  context.stroke()
}

/** Rulers along two edges of the stage. They mark how far the chosen reaches, and guides are dragged out of them. */
export function CanvasRulers({ view }: { view: StageView }) {
  const { design } = view
  const { isShown, unit, pxPerInch } = useRulers(design)
  const root = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    let drawn = ''
    const place = () => {
      const { camera, state } = design
      const nodes = Array.from(root.current?.children ?? [])
      const frame = selectionFrame(view, state.get().selectedIds)
      const chosen = frame && boxAfter(frame.matrix, frame.width, frame.height)
      const origin = camera.worldToScreen(0, 0)
      const key = [origin.x, origin.y, camera.zoom, camera.viewportWidth, camera.viewportHeight].join()
      for (const [index, node] of nodes.entries()) {
        const isDown = index === 1
        const [canvas, mark] = node.children
        if (mark instanceof HTMLElement) {
          const [from, length] = isDown ? [chosen?.y, chosen?.height] : [chosen?.x, chosen?.width]
          hideMark(mark, !chosen)
          mark.style.transform = `translate${isDown ? 'Y' : 'X'}(${(from ?? 0) - rulerSize}px)`
          mark.style[isDown ? 'height' : 'width'] = `${length ?? 0}px`
        }
        if (key === drawn || !(canvas instanceof HTMLCanvasElement)) continue
        const start = (isDown ? origin.y : origin.x) - rulerSize
        const length = (isDown ? camera.viewportHeight : camera.viewportWidth) - rulerSize
        const size = pixelsPerUnit(unit, pxPerInch) * camera.zoom
        drawTicks(canvas, isDown, { start, length, size }, rulerTickSteps(unit, camera.zoom * 100))
      }
      drawn = key
    }
    place()
    return view.onFrame(place)
  }, [view, design, isShown, unit, pxPerInch])
  if (!isShown) return null
  return (
    <div ref={root} className="max-md:hidden">
      {(['horizontal', 'vertical'] as const).map((orientation) => (
        <div
          key={orientation}
          data-handle="ruler"
          data-orientation={orientation}
          style={
            orientation === 'vertical' ? { top: rulerSize, width: rulerSize } : { left: rulerSize, height: rulerSize }
          }
          className={classes(
            'pointer-events-auto absolute overflow-hidden bg-card text-muted-foreground',
            orientation === 'vertical'
              ? 'bottom-0 left-0 cursor-ew-resize border-r'
              : 'top-0 right-0 cursor-ns-resize border-b',
          )}
        >
          <canvas className="absolute inset-0 size-full" />
          <div
            className={classes('absolute top-0 left-0 bg-primary/20', orientation === 'vertical' ? 'w-full' : 'h-full')}
          />
        </div>
      ))}
    </div>
  )
}
