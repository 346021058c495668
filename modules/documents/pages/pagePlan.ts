/** A piece of text that stays on one page: a paragraph, an item of a list, a row of a table. */
export type PagePart = {
  position: number
  height: number
  /** How far a picture reaches down beside the text after it, counted from the top of the part. */
  reach?: number
  /** The text after it begins on a new page. */
  isBreak?: boolean
  /** Of a part taller than a page: where its lines begin, and how far from its top. */
  lines?: { position: number; top: number; bottom: number }[]
}

/** What pushes the text from this position on to another page: the next one, or a later one where something tall lies over it. */
export type PageBreak = { position: number; height: number; pages: number }

/** Space below the last line of a page is not missed. */
const spare = 11

/** Where each page after the first one begins. The heights of all parts add up to that of the text. */
export function planPages(
  parts: Iterable<PagePart>,
  { contentAreaHeight, deadZoneHeight }: { contentAreaHeight: number; deadZoneHeight: number },
): PageBreak[] {
  const breaks: PageBreak[] = []
  /** How much of the present page is filled. */
  let filled = 0
  let isPushed = false
  const push = (position: number) => {
    const pitch = contentAreaHeight + deadZoneHeight
    const covered = filled > contentAreaHeight + spare ? Math.ceil((filled - contentAreaHeight) / pitch) : 0
    const pages = 1 + covered
    breaks.push({ position, height: pages * pitch - filled, pages })
    filled = 0
  }
  for (const { position, height, reach = 0, isBreak, lines } of parts) {
    if (isBreak) {
      // A second one leaves a page empty.
      if (isPushed) push(position)
      isPushed = true
      filled += height
      continue
    }
    if (height === 0) continue
    const isTall = height > contentAreaHeight + spare && lines !== undefined
    if (isPushed || (!isTall && filled > 0 && filled + Math.max(height, reach) > contentAreaHeight + spare))
      push(position)
    isPushed = false
    if (!isTall) {
      filled += height
      continue
    }
    let start = 0
    for (const line of lines) {
      if (filled + line.bottom - start <= contentAreaHeight || line.top === start) continue
      filled += line.top - start
      start = line.top
      push(line.position)
    }
    filled += height - start
  }
  return breaks
}
