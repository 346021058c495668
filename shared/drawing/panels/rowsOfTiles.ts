import type { MediaKind } from './mediaSearch'

/** Of up to four rows with two tiles each, so that their place has its size before they are drawn. */
const shapes: Record<MediaKind, string[]> = {
  pictures: ['aspect-[2/1]', 'aspect-[2/2]', 'aspect-[2/3]', 'aspect-[2/4]'],
  videos: ['aspect-[32/9]', 'aspect-[32/18]', 'aspect-[32/27]', 'aspect-[32/36]'],
}
const mostTiles = 8

export function rowsOfTiles<Tile>(all: Tile[], kind: MediaKind): { tiles: Tile[]; shape: string }[] {
  return Array.from({ length: Math.ceil(all.length / mostTiles) }, (_, at) => {
    const tiles = all.slice(at * mostTiles, (at + 1) * mostTiles)
    return { tiles, shape: shapes[kind][Math.ceil(tiles.length / 2) - 1] ?? '' }
  })
}
