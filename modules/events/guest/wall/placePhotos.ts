import type { EventPhoto } from '~/packages/core/events/socialEvents'

type Sized = Pick<EventPhoto, 'width' | 'height'>
export type Placed<Photo> = { photo: Photo; x: number; y: number; width: number; height: number }
export type Wall<Photo> = { placed: Placed<Photo>[]; height: number }

const gap = { rows: 8, columns: 6 }
/** A row is never higher than this, nor much lower. */
const [highest, usual] = [280, 240]

/** How wide a photo is for its height. Very long ones would push all others aside. */
const shapeOf = ({ width, height }: Sized) => Math.min(2.4, Math.max(0.5, (width || 4) / (height || 3)))

/** Rows of one height that fill the width exactly. The last one stays as it comes. */
export function placeInRows<Photo extends Sized>(photos: Photo[], width: number): Wall<Photo> {
  const placed: Placed<Photo>[] = []
  let y = 0
  let row: Photo[] = []
  let shapes = 0
  const finish = (height: number) => {
    let x = 0
    for (const photo of row) {
      const own = shapeOf(photo) * height
      placed.push({ photo, x, y, width: own, height })
      x += own + gap.rows
    }
    y += height + gap.rows
    row = []
    shapes = 0
  }
  const heightOf = (count: number) => (width - gap.rows * (count - 1)) / shapes
  for (const photo of photos) {
    row.push(photo)
    shapes += shapeOf(photo)
    if (heightOf(row.length) <= highest) finish(heightOf(row.length))
  }
  if (row.length > 0) finish(usual)
  return { placed, height: Math.max(0, y - gap.rows) }
}

/** Two columns, each photo below the shorter one. */
export function placeInColumns<Photo extends Sized>(photos: Photo[], width: number): Wall<Photo> {
  const own = (width - gap.columns) / 2
  const heights = [0, 0]
  const placed = photos.map((photo) => {
    const column = heights[0]! <= heights[1]! ? 0 : 1
    const height = own / shapeOf(photo)
    const y = heights[column]!
    heights[column] = y + height + gap.columns
    return { photo, x: column * (own + gap.columns), y, width: own, height }
  })
  return { placed, height: Math.max(0, Math.max(...heights) - gap.columns) }
}

/** So many are in the document at most. */
const mostDrawn = 60

/** Those of the photos that stand between two lines, or close to them. */
export function drawnPhotos<Photo>({ placed }: Wall<Photo>, top: number, bottom: number): Placed<Photo>[] {
  const spare = (bottom - top) / 2
  const isIn = ({ y, height }: Placed<Photo>, more: number) => y + height >= top - more && y <= bottom + more
  const near = placed.filter((photo) => isIn(photo, spare))
  return near.length <= mostDrawn ? near : placed.filter((photo) => isIn(photo, 0)).slice(0, mostDrawn)
}
