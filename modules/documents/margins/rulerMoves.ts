import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { leastRoom } from '~/shared/writing/document/pageSettings'

/** An eighth of an inch. */
const step = 1 / 8
const snap = (inches: number) => Math.round(inches / step) * step
const within = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

export type Side = 'left' | 'right' | 'top' | 'bottom'
export type Margins = Pick<DocumentPageSettings, 'marginLeft' | 'marginRight' | 'marginTop' | 'marginBottom'>

/** The margin of each side, and the one across from it. */
const marginsOf: Record<Side, [own: keyof Margins, across: keyof Margins]> = {
  left: ['marginLeft', 'marginRight'],
  right: ['marginRight', 'marginLeft'],
  top: ['marginTop', 'marginBottom'],
  bottom: ['marginBottom', 'marginTop'],
}

/** The margins once one of them is dragged to a place, which is counted from the left or the upper edge of the page. */
export function dragMargin<Given extends Partial<Margins>>(
  margins: Given,
  side: Side,
  place: number,
  length: number,
): Given {
  const [own, across] = marginsOf[side]
  const wanted = snap(side === 'left' || side === 'top' ? place : length - place)
  return { ...margins, [own]: within(wanted, 0, length - (margins[across] ?? 0) - leastRoom) }
}

export type TabStop = { id: string; position: number }

/** So far below the ruler a tab stop is let go of. */
const pulledOff = 40

/** The tab stops once one of them is dragged: pulled off the ruler it is gone. */
export function dragTabStop(
  stops: TabStop[],
  id: string,
  { x, below }: { x: number; below: number },
  [least, most]: [number, number],
): TabStop[] {
  if (below > pulledOff) return stops.filter((stop) => stop.id !== id)
  return stops.map((stop) => (stop.id === id ? { ...stop, position: within(snap(x), least, most) } : stop))
}
