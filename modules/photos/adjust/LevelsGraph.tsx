/*
 * Draws the histogram of a layer on a low canvas that shows nothing until useHistogram has counted
 * the pixels, and redraws it whenever new counts arrive.
 */
import { useEffect, useRef } from 'react'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { drawHistogram } from './drawCurveGraph'
import { useHistogram } from './useHistogram'

const [wide, high] = [576, 144]

/** How much there is of each brightness, above the sliders that move its ends. */
export function LevelsGraph({ layer }: { layer: PhotoLayer }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const counts = useHistogram(layer)
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context || !counts) return
    // Without this, the half-transparent hill would be laid over the last one and darken.
    context.clearRect(0, 0, wide, high)
    context.globalAlpha = 0.45
    drawHistogram(context, counts, wide, high)
  }, [counts])
  return (
    <div className="h-18 overflow-hidden rounded-sm bg-muted">
      <canvas ref={canvas} width={wide} height={high} aria-hidden className="size-full dark:invert" />
    </div>
  )
}
