import tiff from 'utif2'

export type TiffPixels = { pixels: Uint8ClampedArray<ArrayBuffer>; width: number; height: number }

const planar = 2
const cmyk = 5
/** The bits of each byte stand in reverse. */
const mirrored = 2

/** The first picture of a TIFF file. Some damaged files never end. */
export function readTiff(bytes: Uint8Array<ArrayBuffer>): TiffPixels {
  const [first] = tiff.decode(bytes.buffer)
  if (!first) throw new Error('Failed to decode TIFF pixel data')
  const numberOf = (tag: string) => Number([first[tag]].flat()[0] ?? 0)
  // These would come out in wrong colours, or as noise.
  const isMirrored = numberOf('t266') === mirrored
  if (isMirrored || numberOf('t284') === planar || (numberOf('t262') === cmyk && numberOf('t258') > 8)) {
    throw new Error('This kind of TIFF is for the server')
  }
  tiff.decodeImage(bytes.buffer, first)
  const pixels = new Uint8ClampedArray(tiff.toRGBA8(first))
  const { width, height } = first
  if (!pixels.length || !width || !height) throw new Error('Failed to decode TIFF pixel data')
  return { pixels, width, height }
}
