/** From where to where something reaches, counted down a text. */
export type Stretch = { top: number; bottom: number }

type Pages = {
  /** How far the text reaches. */
  length: number
  /** What a page has room for. */
  room: number
  /** Where a new page is wanted. */
  wanted: number[]
  /** What a page that begins there has above its text, such as the head of a table that goes on. */
  above?: (start: number) => number
}

/** Where the pages of a text begin. Nothing in `whole` is cut that a page has room for. */
export function pageStarts(whole: Stretch[], { length, room: most, wanted, above = () => 0 }: Pages): number[] {
  const starts: number[] = []
  const parts = [0, ...wanted.filter((place) => place > 0 && place < length).toSorted((one, other) => one - other)]
  for (const [index, from] of parts.entries()) {
    const to = parts[index + 1] ?? length
    let start = from
    for (starts.push(start); to - start > most - above(start); starts.push(start)) {
      const room = most - above(start)
      const [first, last] = [start, start + room]
      const onPage = whole.filter(({ top, bottom }) => top > first && top < last && bottom - top <= room)
      let end = last
      // What moves to the next page may take along what begins above it.
      const isCut = ({ top, bottom }: Stretch) => top < end && bottom > end
      for (let cut = onPage.find(isCut); cut; cut = onPage.find(isCut)) end = cut.top
      start = end
    }
  }
  return starts
}
