/** The model looks at pictures whose shorter side has this length. */
const reference = 512
const grid = 32

/** The size at which the model sees a picture: both sides fit its grid. */
export function modelSize(width: number, height: number): { width: number; height: number } {
  const scale = reference / Math.min(width, height)
  const fitted = (side: number) => Math.max(grid, Math.floor((side * scale) / grid) * grid)
  return { width: fitted(width), height: fitted(height) }
}

/** Red, green and blue one after the other, from -1 to 1. */
export function imageToInputTensor(pixels: Uint8ClampedArray): Float32Array {
  const count = pixels.length / 4
  const values = new Float32Array(count * 3)
  for (let pixel = 0; pixel < count; pixel++) {
    for (let part = 0; part < 3; part++) values[part * count + pixel] = (pixels[pixel * 4 + part] ?? 0) / 127.5 - 1
  }
  return values
}

type Matte = { values: ArrayLike<number>; width: number; height: number }

/** Writes the matte, of whatever size it is, into the opacity of a picture. */
export function applyMatteToImage(pixels: Uint8ClampedArray, width: number, height: number, matte: Matte): void {
  const at = (x: number, y: number) => matte.values[y * matte.width + x] ?? 0
  /** The two values beside a place on one side, and how near the second one is. */
  const between = (place: number, side: number, matteSide: number) => {
    const exact = side > 1 ? (place / (side - 1)) * (matteSide - 1) : 0
    const first = Math.floor(exact)
    return { first, second: Math.min(first + 1, matteSide - 1), share: exact - first }
  }
  const columns = Array.from({ length: width }, (_, x) => between(x, width, matte.width))
  for (let y = 0; y < height; y++) {
    const row = between(y, height, matte.height)
    for (const [x, column] of columns.entries()) {
      const above = at(column.first, row.first) * (1 - column.share) + at(column.second, row.first) * column.share
      const below = at(column.first, row.second) * (1 - column.share) + at(column.second, row.second) * column.share
      const value = above * (1 - row.share) + below * row.share
      pixels[(y * width + x) * 4 + 3] = Math.round(Math.min(1, Math.max(0, value)) * 255)
    }
  }
}
