import { useEffect, useRef } from 'react'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { toStage } from '~/modules/photos/stage/view'
import { useObservable } from '~/shared/editor/observable'
import { drawPatternTileOutline } from './patternFill'
import { gridOf } from './patternTool'

/** Where the first tile lies, by which the others hang. */
export function PatternOutline() {
  const { tool, view } = usePhotoEditor()
  const isShown = useObservable(tool) === 'pattern'
  const shown = useObservable(view)
  const layer = useChosenLayers().find(({ pattern }) => pattern)
  const canvas = useRef<HTMLCanvasElement>(null)
  const { pattern, bounds } = layer ?? {}
  const grid = pattern && gridOf(pattern)
  const box = grid && {
    width: Math.ceil((grid.phaseX + grid.tileW) * shown.zoom) + 8,
    height: Math.ceil((grid.phaseY + grid.tileH) * shown.zoom) + 8,
  }
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context || !pattern) return
    const { unit } = gridOf(pattern)
    context.clearRect(0, 0, context.canvas.width, context.canvas.height)
    context.save()
    context.translate(4, 4)
    // Lines and handles are as thin on the stage as they are drawn.
    const scale = (pattern.scale / 100) * shown.zoom
    const { spacingX, offsetX, offsetY, spacingY } = pattern
    drawPatternTileOutline(context, unit, scale, spacingX, offsetX, offsetY, spacingY)
    context.restore()
  }, [pattern, shown.zoom])
  if (!isShown || !bounds || !box) return null
  const place = toStage(shown, bounds)
  return (
    <canvas
      ref={canvas}
      width={Math.min(4096, box.width)}
      height={Math.min(4096, box.height)}
      className="pointer-events-none absolute"
      style={{
        left: place.x - 4,
        top: place.y - 4,
        // Turned with the tiles, about the middle of what they fill.
        rotate: `${(layer?.rotation ?? 0) + (pattern?.rotation ?? 0)}deg`,
        transformOrigin: `${place.width / 2 + 4}px ${place.height / 2 + 4}px`,
      }}
    />
  )
}
