/*
 * Turns lengths written with a unit or as a percentage into plain numbers, so later readers need
 * no frame. It walks down from the root, settling the attributes of each node's children before
 * going into them. Each svg element sets a new frame for what lies in it, while the root's own
 * width and height stay as written.
 */
import { attributeOf, childrenOf, numberIn, numbersIn, pixelsIn, type SvgNode } from './svgNode'

type Frame = { width: number; height: number }

/**
 * A radius has no side of its own, so it takes the diagonal over √2: a frame of 30 by 40 gives 50
 * / 1.414, about 35.4.
 */
const sides: Record<string, (frame: Frame) => number> = {
  ...Object.fromEntries(['x', 'x1', 'x2', 'cx', 'rx', 'width'].map((name) => [name, ({ width }: Frame) => width])),
  ...Object.fromEntries(['y', 'y1', 'y2', 'cy', 'ry', 'height'].map((name) => [name, ({ height }: Frame) => height])),
  r: ({ width, height }) => Math.hypot(width, height) / Math.SQRT2,
}

/** Their lengths are shares of something else. */
const isApart = (tag: string) => /^(.*gradient|filter|fe.*|pattern|mask|marker|symbol|clippath)$/i.test(tag)

function frameOf(svg: SvgNode, around: Frame): Frame {
  const [, , wide = 0, high = 0] = numbersIn(attributeOf(svg, 'viewBox'))
  if (wide > 0 && high > 0) return { width: wide, height: high }
  const own = (side: 'width' | 'height') => pixelsIn(attributeOf(svg, side), around[side]) ?? around[side]
  return { width: own('width'), height: own('height') }
}

/** Writes lengths in units and shares of the frame as plain numbers, which everybody else reads. */
export function settleLengths(node: SvgNode, around: Frame = { width: 0, height: 0 }): void {
  const frame = node.tag === 'svg' ? frameOf(node, around) : around
  for (const child of childrenOf(node)) {
    if (!isApart(child.tag)) {
      for (const [name, value] of child.attributes) {
        const whole = sides[name]
        const isPlace = whole && /[a-z%]\s*$/i.test(value) && numbersIn(value).length === 1 && child.tag !== 'tspan'
        if (isPlace) child.attributes.set(name, String(pixelsIn(value, whole(frame)) ?? numberIn(value)))
      }
    }
    // Shapes inside a clip path or mask are still reached, though that element's own lengths were
    // passed over.
    settleLengths(child, frame)
  }
}
