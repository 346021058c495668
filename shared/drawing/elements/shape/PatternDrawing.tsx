import type { CanvasElement } from '~/shared/drawing/page/element'
import { outlineOf } from './ShapeDrawing'
import { patternBackgroundImage } from '~/shared/drawing/paint/patterns'

/** Tiled where the picture of a pattern is one tile, and over the whole box where it repeats by itself. */
export function PatternDrawing({ element }: { element: CanvasElement }) {
  const { pattern, type } = element
  const backgroundImage = patternBackgroundImage(pattern)
  if (!backgroundImage || !pattern) return null
  const { scale = 20, opacity = 1, type: kind = '' } = pattern
  const backgroundSize = ['dots', 'grid', 'checkerboard', 'logo', 'image'].includes(kind)
    ? `${scale}px ${scale}px`
    : undefined
  const half = scale / 2
  const backgroundPosition =
    kind === 'checkerboard' ? `0 0, 0 ${half}px, ${half}px ${-half}px, ${-half}px 0` : undefined
  const borderRadius = type === 'circle' ? '50%' : 'inherit'
  const isBox = type === 'circle' || (type === 'rectangle' && !element.svgPathData)
  const clipPath = isBox ? undefined : `path('${outlineOf(element)}')`
  return (
    <div
      className="pointer-events-none absolute inset-0"
      style={{
        backgroundImage,
        backgroundSize,
        backgroundPosition,
        opacity: Math.min(opacity, 1),
        borderRadius,
        clipPath,
      }}
    />
  )
}
