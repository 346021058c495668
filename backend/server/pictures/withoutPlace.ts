/** What cameras write beside the picture: where it was taken, by which device, when. */
const notes = new Set([0xe1, 0xed])
const notesOfPng = new Set(['eXIf', 'tEXt', 'iTXt', 'zTXt'])

const ascii = (bytes: Buffer, at: number, length: number) => bytes.toString('latin1', at, at + length)

/** How the picture has to be turned, as its notes say: 1 to 8. */
function turnIn(segment: Buffer): number {
  if (ascii(segment, 4, 6) !== 'Exif\0\0' || segment.length < 18) return 1
  const tiff = segment.subarray(10)
  const isLittle = ascii(tiff, 0, 2) === 'II'
  const short = (at: number) => (isLittle ? tiff.readUInt16LE(at) : tiff.readUInt16BE(at))
  const start = isLittle ? tiff.readUInt32LE(4) : tiff.readUInt32BE(4)
  if (start + 2 > tiff.length) return 1
  for (let entry = 0, at = start + 2; entry < short(start) && at + 12 <= tiff.length; entry++, at += 12) {
    if (short(at) === 0x0112) return Math.min(8, Math.max(1, short(at + 8)))
  }
  return 1
}

/** Notes that say nothing but how to turn the picture. */
function turnedBy(turn: number): Buffer {
  const segment = Buffer.from('ffe1002245786966000049492a00080000000100120103000100000000000000' + '00000000', 'hex')
  segment.writeUInt16LE(turn, 28)
  return segment
}

/** Where the picture itself ends, from a scan on: phones hang short films behind it, with notes of their own. */
function endOfScan(bytes: Buffer, from: number): number {
  let at = from
  for (;;) {
    at = bytes.indexOf(0xff, at)
    if (at === -1 || at + 1 >= bytes.length) return bytes.length
    const marker = bytes[at + 1]!
    // Within a scan these belong to the picture.
    if (marker === 0 || marker === 0xff || (marker >= 0xd0 && marker <= 0xd7)) at += marker === 0xff ? 1 : 2
    else return at
  }
}

function jpegWithoutPlace(bytes: Buffer): Buffer {
  const kept = [bytes.subarray(0, 2)]
  let turn = 1
  let at = 2
  while (at + 4 <= bytes.length && bytes[at] === 0xff) {
    const marker = bytes[at + 1]!
    if (marker === 0xd9) break
    if (marker === 0xff) {
      at++
      continue
    }
    const end = at + 2 + bytes.readUInt16BE(at + 2)
    const segment = bytes.subarray(at, end)
    if (marker === 0xe1) turn = turn === 1 ? turnIn(segment) : turn
    at = marker === 0xda ? endOfScan(bytes, end) : end
    if (!notes.has(marker)) kept.push(marker === 0xda ? bytes.subarray(end - segment.length, at) : segment)
  }
  if (turn > 1) kept.splice(1, 0, turnedBy(turn))
  return Buffer.concat([...kept, Buffer.from('ffd9', 'hex')])
}

function pngWithoutPlace(bytes: Buffer): Buffer {
  const kept = [bytes.subarray(0, 8)]
  for (let at = 8; at + 12 <= bytes.length;) {
    const end = at + 12 + bytes.readUInt32BE(at)
    if (!notesOfPng.has(ascii(bytes, at + 4, 4))) kept.push(bytes.subarray(at, end))
    at = end
  }
  return Buffer.concat(kept)
}

function webpWithoutPlace(bytes: Buffer): Buffer {
  const kept = [Buffer.from(bytes.subarray(0, 12))]
  for (let at = 12; at + 8 <= bytes.length;) {
    const name = ascii(bytes, at, 4)
    const size = bytes.readUInt32LE(at + 4)
    const end = at + 8 + size + (size % 2)
    const part = Buffer.from(bytes.subarray(at, end))
    // Says which parts follow.
    if (name === 'VP8X') part[8]! &= ~0b1100
    if (name !== 'EXIF' && name !== 'XMP ') kept.push(part)
    at = end
  }
  const whole = Buffer.concat(kept)
  whole.writeUInt32LE(whole.length - 8, 4)
  return whole
}

/** A photo without what its camera noted down, most of all where it was taken. It looks the same. */
export function withoutPlace(photo: Uint8Array): Buffer {
  const bytes = Buffer.from(photo.buffer, photo.byteOffset, photo.byteLength)
  if (bytes[0] === 0xff && bytes[1] === 0xd8) return jpegWithoutPlace(bytes)
  if (ascii(bytes, 1, 3) === 'PNG') return pngWithoutPlace(bytes)
  return ascii(bytes, 8, 4) === 'WEBP' ? webpWithoutPlace(bytes) : bytes
}
