import type { DocumentPageSettings } from '~/modules/documents/services/pageSettings'
import { leastRoom } from '~/modules/documents/services/pageSettings'

/** An eighth of an inch. */
const step = 1 / 8
const snap = (inches: number) => Math.round(inches / step) * step
const within = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

export type Side = 'left' | 'right'
type Margins = Pick<DocumentPageSettings, 'marginLeft' | 'marginRight'>

/** The margins once one of them is dragged to a place, which is counted from the left edge of the page. */
export function dragMargin<Given extends Margins>(margins: Given, side: Side, x: number, pageWidth: number): Given {
  const { marginLeft, marginRight } = margins
  return side === 'left'
    ? { ...margins, marginLeft: within(snap(x), 0, pageWidth - marginRight - leastRoom) }
    : { ...margins, marginRight: within(snap(pageWidth - x), 0, pageWidth - marginLeft - leastRoom) }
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
