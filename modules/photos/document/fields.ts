/*
 * Finds the places of a layout that wait for a picture, fills them, and makes them from a layout.
 * Such a place is an ordinary layer with `isField` set and no `src`; `fillField` sets the one and
 * clears the other, which takes the layer out of `fieldsOf`. A straight field crops the picture to
 * cover its box, while one with `warpCorners` gets corners fitted to the picture's proportions.
 */
import { fitQuadToAspect, warpedLayerSize } from '~/modules/photos/compositor/drawImageOnQuad'
import { boxAround, flattenLayers } from '~/modules/photos/model/layerTree'
import { isWithinLayer } from '~/modules/photos/model/turned'
import { newLayer, type PhotoContent, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { TakenPicture } from '~/modules/photos/pixels/readPicture'
import { text } from '~/packages/core/text'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { changeChosen, type LayerChange } from './layerCommands'

/** Places of a layout that wait for their picture. */
export const fieldsOf = ({ layers }: PhotoContent): PhotoLayer[] =>
  flattenLayers(layers).filter(({ isField, src, visible }) => isField && !src && visible)

/**
 * Where fields overlap, the first in the order of `flattenLayers` is taken.
 */
export const fieldUnder = (content: PhotoContent, { x, y }: Point): PhotoLayer | undefined =>
  fieldsOf(content).find((layer) => isWithinLayer(layer, { x, y }))

/** The part of a picture that covers a box, from its middle. */
export function coveringCrop(picture: { width: number; height: number }, { width, height }: Box): Box {
  // The crop is in shares of the picture, not in pixels. For a picture of 400 by 200 and a box of
  // 100 by 100, the scale is min(4, 2) = 2, so the width is 200 / 400 = 0.5, the height 1 and x
  // 0.25.
  const scale = Math.min(picture.width / width, picture.height / height)
  const size = { width: (width * scale) / picture.width, height: (height * scale) / picture.height }
  return { x: (1 - size.width) / 2, y: (1 - size.height) / 2, ...size }
}

function standIn({ warpCorners = [] }: PhotoLayer, { width, height }: TakenPicture): Partial<PhotoLayer> {
  const corners = fitQuadToAspect(warpCorners, width, height)
  const bounds = boxAround(corners.map(([x, y]) => ({ x, y, width: 0, height: 0 })))
  const size = warpedLayerSize(corners)
  // The height from `size` is overridden to keep the picture's proportions: a width of 300 for a
  // picture of 600 by 400 gives 200.
  const preWarpBounds = { x: bounds.x, y: bounds.y, ...size, height: Math.round((size.width * height) / width) }
  return { warpCorners: corners, bounds, preWarpBounds, srcCrop: undefined }
}

export const fillField = (content: PhotoContent, id: string, picture: TakenPicture): LayerChange => ({
  ...changeChosen(content, new Set([id]), text('photos:step.fill', 'Fill field'), (layer) => ({
    ...layer,
    name: picture.name,
    src: picture.src,
    painted: undefined,
    isField: undefined,
    // In perspective it keeps its own proportions; a straight frame it fills.
    ...(layer.warpCorners ? standIn(layer, picture) : { srcCrop: coveringCrop(picture, layer.bounds) }),
  })),
  chosen: new Set([id]),
})

/** Where pictures go in a layout, as shares of the photo. */
export type PhotoLayout = { id: string; cells: { x: number; y: number; w: number; h: number }[] }

/**
 * Cells run row by row: in grid(3, 2), index 4 lies at x = 1/3 and y = 1/2.
 */
const grid = (columns: number, rows: number) =>
  Array.from({ length: columns * rows }, (_, at) => ({
    x: (at % columns) / columns,
    y: Math.floor(at / columns) / rows,
    w: 1 / columns,
    h: 1 / rows,
  }))

export const photoLayouts: PhotoLayout[] = [
  { id: 'two-columns', cells: grid(2, 1) },
  { id: 'two-rows', cells: grid(1, 2) },
  { id: 'three-columns', cells: grid(3, 1) },
  { id: 'four', cells: grid(2, 2) },
  {
    id: 'one-and-two',
    cells: [
      { x: 0, y: 0, w: 0.62, h: 1 },
      { x: 0.62, y: 0, w: 0.38, h: 0.5 },
      { x: 0.62, y: 0.5, w: 0.38, h: 0.5 },
    ],
  },
  {
    id: 'one-over-three',
    cells: [{ x: 0, y: 0, w: 1, h: 0.62 }, ...[0, 1, 2].map((at) => ({ x: at / 3, y: 0.62, w: 1 / 3, h: 0.38 }))],
  },
  { id: 'six', cells: grid(3, 2) },
  { id: 'nine', cells: grid(3, 3) },
]

/** Empty fields with even gaps, the first one on top. */
export function layoutFields(layout: PhotoLayout, width: number, height: number, nameOf: (at: number) => string) {
  const gap = Math.round(Math.min(width, height) * 0.02)
  return layout.cells.map(({ x, y, w, h }, at) => {
    // Edges are rounded, not sizes, so cells that meet share an edge.
    const [left, top] = [Math.round(gap / 2 + x * (width - gap)), Math.round(gap / 2 + y * (height - gap))]
    const [right, bottom] = [
      Math.round(gap / 2 + (x + w) * (width - gap)),
      Math.round(gap / 2 + (y + h) * (height - gap)),
    ]
    // Half a gap comes off each side. Two columns in 1000 by 500 have a gap of 10 and span 10 to
    // 495 and 505 to 990.
    const bounds = { x: left + gap / 2, y: top + gap / 2, width: right - left - gap, height: bottom - top - gap }
    return newLayer(nameOf(at + 1), bounds, { isField: true })
  })
}
