import type { RangeBounds } from '~/modules/sheets/model/address'
import { boxOf, type Geometry } from './geometry'
import type { GridParts } from './layOutGrid'

/** Something that lies over the cells: the choice, colleagues, what a formula reads, what was found. */
export type Mark = {
  area: RangeBounds
  /** The rules of its edge and ground. */
  look: string
  color?: string
  /** A name that stands beside it. */
  label?: string
  /** What would stand in the cell. */
  text?: string
  /** A cell that stays free of its ground. */
  hole?: RangeBounds
  /** At its last corner, to be pulled. */
  hasHandle?: boolean
}

const primary = 'hsl(var(--primary))'

export const looks = {
  choice: `border:2px solid ${primary}`,
  tint: 'background:color-mix(in srgb, hsl(var(--primary)) 10%, transparent)',
  colleague: 'border:2px solid var(--mark)',
  reference: 'border:2px solid var(--mark);background:color-mix(in srgb, var(--mark) 10%, transparent)',
  target: `border:1px dashed ${primary}`,
  copied: `border:2px dashed ${primary}`,
  proposal: 'padding:0 6px;overflow:hidden;white-space:pre;line-height:24px;color:hsl(var(--subtle-foreground))',
  drop: `border:2px solid ${primary};opacity:0.6`,
  hit: 'background:color-mix(in srgb, hsl(var(--amber)) 30%, transparent)',
  currentHit: 'border:2px solid hsl(var(--amber));background:color-mix(in srgb, hsl(var(--amber)) 40%, transparent)',
}

function withHole(geometry: Geometry, area: RangeBounds, hole: RangeBounds): string {
  const [outer, inner] = [boxOf(geometry, area), boxOf(geometry, hole)]
  const [x, y] = [inner.left - outer.left, inner.top - outer.top]
  const corners = [
    [x, y],
    [x + inner.width, y],
    [x + inner.width, y + inner.height],
    [x, y + inner.height],
    [x, y],
  ]
  const isMirrored = document.documentElement.dir === 'rtl'
  const path = corners.map(([left = 0, top = 0]) => `${isMirrored ? outer.width - left : left}px ${top}px`)
  return `clip-path:polygon(evenodd, 0 0, 100% 0, 100% 100%, 0 100%, 0 0, ${path.join()})`
}

function drawMark(geometry: Geometry, { area, look, color, label, text, hole, hasHandle }: Mark): HTMLElement {
  const { top, left, width, height } = boxOf(geometry, area)
  const [above, before] = [Number(top > 0), Number(left > 0)]
  const element = document.createElement('div')
  element.className = `sheet-mark${top < 16 ? ' is-under' : ''}`
  element.style.cssText = [
    // On the line before it, except where that is the head of the sheet.
    `top:${top - above}px;inset-inline-start:${left - before}px;width:${width + before}px;height:${height + above}px`,
    look,
    color ? `--mark:${color}` : '',
    hole ? withHole(geometry, area, hole) : '',
  ].join(';')
  if (text) element.textContent = text
  if (label) {
    const name = document.createElement('b')
    name.textContent = label
    element.append(name)
  }
  if (hasHandle) {
    const handle = document.createElement('i')
    handle.className = 'sheet-handle'
    element.append(handle)
  }
  return element
}

/** Draws each mark into all parts of the sheet in which it lies: they scroll on their own. */
export function drawMarks(parts: GridParts, geometry: Geometry, marks: Mark[]): void {
  const { rows, cols } = geometry
  const draw = (layer: HTMLElement, all: Mark[]) =>
    layer.replaceChildren(...all.map((mark) => drawMark(geometry, mark)))
  const above = marks.filter(({ area }) => area.startRow < rows.frozen)
  draw(parts.marks, marks)
  draw(parts.rowMarks, above)
  draw(
    parts.colMarks,
    marks.filter(({ area }) => area.startCol < cols.frozen),
  )
  draw(
    parts.cornerMarks,
    above.filter(({ area }) => area.startCol < cols.frozen),
  )
}
