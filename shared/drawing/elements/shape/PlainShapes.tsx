import type { ReactNode } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { boxStyleOf } from '~/shared/drawing/elements/boxStyleOf'
import { cornersOf } from '~/shared/drawing/paint/corners'
import { isGradient } from '~/shared/drawing/paint/cssGradients'
import { placePathData } from '~/shared/drawing/vectors/paths/pathData'
import { innerShadowCss } from '~/shared/drawing/paint/shadows'
import { ellipseAttributes } from './EllipseShape'
import { shapeLook } from './PathShape'
import { paintOf } from './paintOf'
import { outlineOf } from './ShapeDrawing'

const shapes = new Set(['rectangle', 'circle', 'shape', 'svg-path'])
/** What the drawing of a shape says itself, without a box around it. */
const drawn = new Set(['position', 'left', 'top', 'width', 'height', 'borderRadius', 'transformOrigin'])
/** A longer path is moved with its box: writing it anew takes longer. */
const longestPath = 4000

/** Fields that ask for no box: most shapes have no others, and thousands may change at once. */
const harmless = new Set(
  (
    'id type name x y width height zIndex parentId locked visible ' +
    'shape svgPathData fill fillOpacity stroke strokeWidth borderRadius'
  ).split(' '),
)

/** Whether the box around an element would show anything besides the element itself. */
function hasEffects(element: CanvasElement): boolean {
  const style = boxStyleOf(element)
  for (const name in style) {
    const value = style[name as keyof typeof style]
    if (value !== undefined && value !== 1 && !drawn.has(name)) return true
  }
  return !!innerShadowCss(element)
}

function looksPlain(element: CanvasElement): boolean {
  const { type, fill, stroke, strokeWidth, strokeAlignment, svgPathData = '' } = element
  if (!shapes.has(type) || svgPathData.length > longestPath) return false
  // One without words may be about to get some.
  if (element.text !== undefined || element.richText || element.pattern || element.children || element.href)
    return false
  if (element.imageSrc || element.imageStorageKey || element.src || element.animation) return false
  if ((element.svgContent && !svgPathData) || isGradient(fill) || isGradient(stroke)) return false
  if (type !== 'circle' && strokeWidth && strokeAlignment && strokeAlignment !== 'center') return false
  if (type !== 'circle' && !fill && !(stroke && strokeWidth)) return false
  for (const field in element) if (!harmless.has(field)) return !hasEffects(element)
  return true
}

const known = new WeakMap<CanvasElement, boolean>()

/** Whether a shape is upright and has plain colours and no effects, so that others can share its drawing. */
export function isPlainShape(element: CanvasElement): boolean {
  const isPlain = known.get(element) ?? looksPlain(element)
  known.set(element, isPlain)
  return isPlain
}

function draw(element: CanvasElement): ReactNode {
  const { id, type, shape, svgPathData, x = 0, y = 0, width = 0, height = 0 } = element
  if (type === 'circle') return <ellipse key={id} data-element-id={id} {...ellipseAttributes(element, x, y)} />
  const look = shapeLook(element, paintOf(element))
  const [radius, ...others] = cornersOf(element)
  const isBox = !svgPathData && (!shape || shape === 'rectangle') && others.every((other) => other === radius)
  if (!isBox) return <path key={id} data-element-id={id} d={placePathData(outlineOf(element), 1, 1, x, y)} {...look} />
  const rx = Math.min(radius, width / 2, height / 2)
  if (rx > 0) return <rect key={id} data-element-id={id} x={x} y={y} width={width} height={height} rx={rx} {...look} />
  // Points are no style: the browser moves thousands of them sooner than the sides of a rectangle.
  const [right, bottom] = [x + width, y + height]
  const points = `${x},${y} ${right},${y} ${right},${bottom} ${x},${bottom}`
  return <polygon key={id} data-element-id={id} points={points} {...look} />
}

const drawings = new WeakMap<CanvasElement, ReactNode>()

/** One shape within a drawing that it shares: no component, as thousands may change at once. */
export function plainShape(element: CanvasElement): ReactNode {
  const drawing = drawings.get(element) ?? draw(element)
  drawings.set(element, drawing)
  return drawing
}

/**
 * Neighbouring shapes in one drawing. A browser looks through all drawings and all boxes with effects whenever anything
 * moves: thousands of shapes cost it as much as one.
 */
export function PlainShapes({ children }: { children: ReactNode }) {
  return (
    <svg
      aria-hidden="true"
      className="shape-drawing pointer-events-none absolute top-0 left-0 size-px overflow-visible"
    >
      {children}
    </svg>
  )
}

type Piece<T> = [T, ...T[]]

/** Elements in their order, as they are drawn: one alone in a box of its own, neighbouring plain shapes together. */
export function drawnPieces<T>(elements: T[], isPlain: (element: T) => boolean): Piece<T>[] {
  const pieces: Piece<T>[] = []
  let shapes: Piece<T> | undefined
  for (const element of elements) {
    const isShape = isPlain(element)
    if (isShape && shapes) shapes.push(element)
    else {
      const piece: Piece<T> = [element]
      pieces.push(piece)
      shapes = isShape ? piece : undefined
    }
  }
  return pieces
}
