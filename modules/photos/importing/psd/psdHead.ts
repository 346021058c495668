export type PsdHead = {
  width: number
  height: number
  /** With the ends of groups. */
  layerCount: number
  /** The picture of all layers together has clear places. */
  isClear: boolean
  /** What the file says of its layers: where that stands, how long it is, and in how many bytes it counts. */
  about: { at: number; length: number; unit: 4 | 8 }
  /** How long the layers themselves are. */
  length: number
}

async function bytesAt(file: Blob, from: number, length: number): Promise<DataView> {
  const found = new Uint8Array(length)
  found.set(new Uint8Array(await file.slice(from, from + length).arrayBuffer()))
  return new DataView(found.buffer)
}

/** Reads no more than a few bytes, however long the file is. Nothing for a file of another kind. */
export async function readPsdHead(file: Blob): Promise<PsdHead | undefined> {
  const head = await bytesAt(file, 0, 30)
  if (file.size < 30 || head.getUint32(0) !== 0x38_42_50_53) return undefined
  const unit = head.getUint16(4) === 2 ? 8 : 4
  const resources = 30 + head.getUint32(26)
  const at = resources + 4 + (await bytesAt(file, resources, 4)).getUint32(0)
  const layers = await bytesAt(file, at, 2 * unit + 2)
  const lengthAt = (place: number) => (unit === 4 ? layers.getUint32(place) : Number(layers.getBigUint64(place)))
  const own = lengthAt(0) > 0 ? lengthAt(unit) : 0
  const length = at + own < file.size ? own + (own % 2) : 0
  const count = length > 0 ? layers.getInt16(2 * unit) : 0
  return {
    height: head.getUint32(14),
    width: head.getUint32(18),
    layerCount: Math.abs(count),
    isClear: count < 0,
    about: { at, length: lengthAt(0), unit },
    length,
  }
}

/** The same file without its layers: what is left is the picture of all of them together. */
export function withoutLayers(file: Blob, { about: { at, length: whole, unit }, length }: PsdHead): Blob {
  if (length === 0) return file
  const lengths = new DataView(new ArrayBuffer(2 * unit))
  if (unit === 4) lengths.setUint32(0, whole - length)
  else lengths.setBigUint64(0, BigInt(whole - length))
  return new Blob([file.slice(0, at), lengths.buffer, file.slice(at + 2 * unit + length)])
}
