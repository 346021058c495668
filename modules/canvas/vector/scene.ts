import { identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'

/** From 0 to 1, not yet multiplied with its opacity. */
export type Color = [red: number, green: number, blue: number, opacity: number]

/** A rectangle, perhaps with round corners, an ellipse, or a picture. */
export type Figure = {
  x: number
  y: number
  width: number
  height: number
  kind: 'box' | 'ellipse' | 'picture'
  radius?: number
  fill?: Color
  line?: Color
  lineWidth?: number
  picture?: WebGLTexture
}

/** Something on the canvas, in the space of what it lies in. What stands last lies on top. */
export type Part = {
  matrix: Matrix
  isShown: boolean
  opacity: number
  blend: string
  figure?: Figure
  parts: Part[]
  parent?: Part
}

export const createPart = (figure?: Figure): Part => ({
  matrix: identity,
  isShown: true,
  opacity: 1,
  blend: 'normal',
  figure,
  parts: [],
})

export function removePart(part: Part): void {
  const { parent } = part
  if (!parent) return
  const at = parent.parts.indexOf(part)
  if (at >= 0) parent.parts.splice(at, 1)
  part.parent = undefined
}

/** Puts a part at a place among others, wherever it was before. */
export function putPart(parent: Part, part: Part, at = parent.parts.length): void {
  if (parent.parts[at] === part) return
  removePart(part)
  parent.parts.splice(Math.min(at, parent.parts.length), 0, part)
  part.parent = parent
}

type Visit = (figure: Figure, matrix: Matrix, opacity: number, blend: string) => void

/** Visits all that is seen, from the lowest to the uppermost. */
export function visitFigures(part: Part, visit: Visit, around = identity, opacity = 1, mixing = 'normal'): void {
  if (!part.isShown) return
  const matrix = part.matrix === identity ? around : multiply(around, part.matrix)
  const own = opacity * part.opacity
  const blend = part.blend === 'normal' ? mixing : part.blend
  if (part.figure) visit(part.figure, matrix, own, blend)
  for (const inner of part.parts) visitFigures(inner, visit, matrix, own, blend)
}
