import type { SectionPages } from './sectionPages'

/** A piece of text that stays on one page: a paragraph, an item of a list, a row of a table. */
export type PagePart = {
  position: number
  height: number
  /** How far a picture reaches down beside the text after it, counted from the top of the part. */
  reach?: number
  /** What stands at the foot of the page for it: the heights of notes, and where each is marked. */
  notes?: { position: number; height: number }[]
  /** Stands on the page of what follows. */
  isHeading?: boolean
  /** Begins a section, on a page of these measures. */
  room?: SectionPages
  /** The text after it begins on a new page. */
  isBreak?: boolean
  /** Of a part taller than a page: where its lines begin, and how far from its top. */
  lines?: { position: number; top: number; bottom: number }[]
  /** Of columns taller than a page: what stands in each. */
  columns?: PagePart[][]
}

/** What pushes the text from this position on to another page: the next one, or a later one where something tall lies over it. */
export type PageBreak = {
  position: number
  height: number
  pages: number
  /** From here on pages have other measures. */
  room?: SectionPages
}

type Room = Pick<SectionPages, 'contentAreaHeight' | 'deadZoneHeight' | 'top'>

/** Above the first note of a page, for the line that parts it from the text. */
export const aboveNotes = 14

/** Space below the last line of a page is not missed. */
const spare = 11

/** Where each page after the first one begins. The heights of all parts add up to that of the text. */
export function planPages(
  parts: Iterable<PagePart>,
  first: Room,
  /** How much of the first page is filled already. */
  begun = 0,
): PageBreak[] {
  let { contentAreaHeight, deadZoneHeight, top } = first
  const breaks: PageBreak[] = []
  /** How much of the present page is filled. */
  let filled = begun
  /** How much notes take at its foot. */
  let noted = 0
  const roomFor = (notes: { height: number }[]) =>
    notes.reduce((sum, { height }) => sum + height, notes.length > 0 && noted === 0 ? aboveNotes : 0)
  let isPushed = false
  /** Headings with nothing below them yet, and how full the page was above them. */
  let above: { position: number; filled: number; height: number; notes: { height: number }[] } | undefined
  const push = (position: number, room?: SectionPages) => {
    const pitch = contentAreaHeight + deadZoneHeight
    const covered = filled > contentAreaHeight + spare ? Math.ceil((filled - contentAreaHeight) / pitch) : 0
    const pages = 1 + covered
    const lower = room ? room.top - top : 0
    breaks.push({ position, height: pages * pitch - filled + lower, pages, ...(room && { room }) })
    if (room) ({ contentAreaHeight, deadZoneHeight, top } = room)
    filled = 0
    noted = 0
  }
  /** Each column goes over its pages by itself; the text goes on below the longest one. */
  const fillColumns = (columns: PagePart[][]) => {
    const plans = columns.map((column) => planPages(column, { contentAreaHeight, deadZoneHeight, top }, filled))
    const ends = plans.map((plan, at) =>
      [...(columns[at] ?? []), ...plan].reduce((sum, { height }) => sum + height, filled),
    )
    const longest = ends.indexOf(Math.max(...ends))
    for (const [at, plan] of plans.entries())
      breaks.push(...plan.map((one) => (at === longest ? one : { ...one, pages: 0 })))
    const pages = (plans[longest] ?? []).reduce((sum, one) => sum + one.pages, 0)
    filled = (ends[longest] ?? 0) - pages * (contentAreaHeight + deadZoneHeight)
    noted = 0
  }
  for (const { position, height, reach = 0, notes = [], isHeading, room, isBreak, lines, columns } of parts) {
    if (room) {
      push(position, room)
      isPushed = false
    }
    if (isBreak || room || columns) above = undefined
    if (isBreak) {
      // A second one leaves a page empty.
      if (isPushed) push(position)
      isPushed = true
      filled += height
      continue
    }
    if (height === 0) continue
    if (columns) {
      if (isPushed) push(position)
      isPushed = false
      fillColumns(columns)
      continue
    }
    const isTall = height > contentAreaHeight + spare && lines !== undefined
    if (
      isPushed ||
      (!isTall && filled > 0 && filled + Math.max(height, reach) + noted + roomFor(notes) > contentAreaHeight + spare)
    ) {
      const taken = !isPushed && above && above.filled > 0 && above.height + height <= contentAreaHeight && above
      if (taken) filled = taken.filled
      push(taken ? taken.position : position)
      if (taken) {
        filled = taken.height
        noted = roomFor(taken.notes)
      } else above = undefined
    }
    isPushed = false
    above = isHeading
      ? {
          position: above?.position ?? position,
          filled: above?.filled ?? filled,
          height: (above?.height ?? 0) + height,
          notes: [...(above?.notes ?? []), ...notes],
        }
      : undefined
    if (!isTall) {
      filled += height
      noted += roomFor(notes)
      continue
    }
    let start = 0
    for (const [index, line] of lines.entries()) {
      const next = lines[index + 1]?.position ?? Infinity
      const own = notes.filter((note) => note.position >= line.position && note.position < next)
      if (filled + line.bottom - start + noted + roomFor(own) > contentAreaHeight && line.top !== start) {
        filled += line.top - start
        start = line.top
        push(line.position)
      }
      noted += roomFor(own)
    }
    filled += height - start
  }
  return breaks
}
