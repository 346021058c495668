import type { Point } from '~/shared/drawing/vectors/geometry'

/** Four corners, from the top left one clockwise. */
export type Quad = [Point, Point, Point, Point]

export const projections = ['plane', 'tube', 'sphere', 'cube'] as const
export type Projection = (typeof projections)[number]

export const faceNames = ['front', 'right', 'top', 'left', 'bottom', 'back'] as const
export type FaceName = (typeof faceNames)[number]

/** A design or a picture as it was taken into the photo. */
export type Artwork = {
  name: string
  /** Where its pixels lie. */
  src: string
  width: number
  height: number
  /** The project that it shows, as it was then. */
  design?: { id: string; version: number | null }
  /** On a face of a box: in degrees. */
  turn?: number
  /** There, too: how large it is and how far from the middle, in percent of the face. */
  scale?: number
  x?: number
  y?: number
}

export type BoxTurn = {
  /** In degrees: to the side, and towards the viewer. */
  turn: number
  tilt: number
  /** In percent of its width. */
  depth: number
}

/** How something is laid on a surface of the photo. */
export type FittedLook = {
  projection: Projection
  /** In percent: how far a flat surface, or the edges of a tube, bend; how much of a ball is seen. */
  bulge: number
  /** Of the design, in percent of its shorter side. */
  rounding: number
  /** How much light and shadow it takes on from what lies below, in percent. */
  light: number
  box: BoxTurn
  artwork?: Artwork
  faces: Partial<Record<FaceName, Artwork>>
}

/** What a layer knows of the design that it shows, so that it can be laid anew. */
export type Fitted = FittedLook & {
  /** As shares of the layer's box, so that they go wherever it goes. */
  corners: Quad
}

export const artworksOf = ({ artwork, faces }: Pick<FittedLook, 'artwork' | 'faces'>): Artwork[] =>
  [artwork, ...Object.values(faces)].filter((one) => one !== undefined)
