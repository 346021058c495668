/** Paint is kept in squares of this many pixels. */
export const tileSide = 512

/**
 * What was painted on the picture of a layer: parts of it that took the place of the old ones, each a file of its own. The
 * picture itself stays as it is, so that a stroke stores little and versions share the rest.
 */
export type Painted = {
  /** The raster on which the parts lie. It spans the whole picture. */
  width: number
  height: number
  /** Their addresses, by column and row as in "3,2". */
  tiles: Record<string, string>
}

/** One clear pixel: the picture of a layer that holds nothing but paint. */
export const clearPixel =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAAC0lEQVR42mNgAAIAAAUAAen63NgAAAAASUVORK5CYII='

/** One white pixel, for layers whose colours are laid over it. */
export const whitePixel =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR42mP4DwABAQEAHLCMmQAAAABJRU5ErkJggg=='
