import { useMatchMedia } from '~/shared/ui/useMatchMedia'

/** How many people have a tile, oneself included, when so many are there. What is left over stands in one more tile. */
export function tileCount(people: number, most: number): number {
  return people <= most ? people : most === 4 ? 3 : most === 6 ? 5 : most
}

/** Columns and rows of a laptop's window; upright ones change places. */
export function gridOf(tiles: number, isUpright: boolean): { columns: number; rows: number } {
  const [columns, rows] = tiles <= 1 ? [1, 1] : tiles <= 4 ? [2, 2] : tiles <= 6 ? [3, 2] : tiles <= 9 ? [3, 3] : [5, 2]
  return isUpright ? { columns: rows, rows: columns } : { columns, rows }
}

export function useStageLayout() {
  const isPhone = useMatchMedia('(max-width: 47.99rem)')
  const isUpright = useMatchMedia('(orientation: portrait)')
  return { isPhone, isUpright }
}
