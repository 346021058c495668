import { crc32 } from '~/packages/core/files/crc32'

const inchesInMeter = 39.3701

/** The part of a PNG that says how many pixels a metre has. */
function physicalSize(dpi: number): Uint8Array<ArrayBuffer> {
  const chunk = new Uint8Array(21)
  const view = new DataView(chunk.buffer)
  view.setUint32(0, 9)
  chunk.set(new TextEncoder().encode('pHYs'), 4)
  view.setUint32(8, Math.round(dpi * inchesInMeter))
  view.setUint32(12, Math.round(dpi * inchesInMeter))
  chunk[16] = 1
  view.setUint32(17, crc32(chunk.subarray(4, 17)))
  return chunk
}

const isJfif = (bytes: Uint8Array) => new TextDecoder('latin1').decode(bytes.subarray(6, 10)) === 'JFIF'

/** Writes into a packed picture how large it is on paper. */
export async function writeResolution(picture: Blob, dpi: number): Promise<Blob> {
  const { type } = picture
  const bytes = new Uint8Array(await picture.arrayBuffer())
  // The signature and the header, after which it may stand.
  const header = 33
  if (type === 'image/png')
    return new Blob([bytes.subarray(0, header), physicalSize(dpi), bytes.subarray(header)], { type })
  if (!isJfif(bytes)) return picture
  const view = new DataView(bytes.buffer)
  bytes[13] = 1
  view.setUint16(14, dpi)
  view.setUint16(16, dpi)
  return new Blob([bytes], { type })
}
