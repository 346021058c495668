/** What decides how wide a column is: it never gets narrower than `width` and shares what is left over by `grow`. */
export type ColumnSize = {
  width: number
  grow?: number
  /** Stays where there is little room; of the others the last ones go first. */
  stays?: boolean
}

/** The columns for which there is room. The first one always stays. */
export function columnsThatFit<Column extends ColumnSize>(columns: Column[], room: number): Column[] {
  const kept = [...columns]
  const isTooWide = () => kept.reduce((sum, column) => sum + column.width, 0) > room
  while (kept.length > 1 && isTooWide()) {
    const last = kept.findLastIndex((column, index) => index > 0 && !column.stays)
    kept.splice(last === -1 ? kept.length - 1 : last, 1)
  }
  return kept
}

/** Nobody pulls a column narrower than this. */
export const narrowest = 60

/** As somebody has pulled them. All others share the room as before. */
export const withWidths = <Column extends ColumnSize & { id: string }>(
  columns: Column[],
  widths: Record<string, number | undefined>,
): Column[] =>
  columns.map((column) => {
    const width = widths[column.id]
    return width === undefined ? column : { ...column, width: Math.max(narrowest, Math.round(width)), grow: 0 }
  })

/** For `grid-template-columns`. */
export const trackOf = ({ width, grow = 1 }: ColumnSize): string =>
  grow === 0 ? `${width}px` : `minmax(${width}px, ${grow}fr)`
