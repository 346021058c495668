import type { Painted } from './painted'

export type ColumnPaper = {
  /** Where the text begins on each page, in pixels from its top left corner. */
  left: number
  top: number
  /** What a page that begins there has above its text. */
  above?: (start: number) => number
}

/** Parts what was painted in one long column into pages. Colours and lines that reach over an end go on behind it. */
export function partColumn(painted: Painted[], starts: number[], { left, top, above }: ColumnPaper): Painted[][] {
  const pageAt = (place: number) =>
    Math.max(
      0,
      starts.findLastIndex((start) => start <= place),
    )
  const texts: Painted[][] = starts.map(() => [])
  const add = (page: number, item: Painted) => {
    const start = starts[page] ?? 0
    const down = top - start + (above?.(start) ?? 0)
    const turn = item.turn && { ...item.turn, x: item.turn.x + left, y: item.turn.y + down }
    const moved = { ...item, x: item.x + left, y: item.y + down, turn }
    texts[page]?.push(moved.kind === 'text' ? { ...moved, baseline: moved.baseline + down } : moved)
  }
  for (const item of painted) {
    const end = item.y + item.height
    if (item.height === 0 || (item.kind !== 'fill' && item.kind !== 'line')) {
      add(pageAt(item.height === 0 ? item.y - 1 : item.y + item.height / 2), item)
      continue
    }
    for (let page = pageAt(item.y); page <= pageAt(end - 1); page += 1) {
      const y = Math.max(item.y, starts[page] ?? 0)
      add(page, { ...item, y, height: Math.min(end, starts[page + 1] ?? end) - y })
    }
  }
  return texts
}
