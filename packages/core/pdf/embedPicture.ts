import type { PDFDocument, PDFImage } from '@cantoo/pdf-lib'
import { Unzlib } from 'fflate'

/** No signature or logo needs more. Each dot of a PNG takes up to eight bytes once it is unpacked. */
const mostDots = 4_000_000
const mostBytes = 40_000_000

const begins = (file: Uint8Array, ...bytes: number[]) => bytes.every((byte, at) => file[at] === byte)
const isPng = (file: Uint8Array) => begins(file, 0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a) && file.length > 32

/** Width and height as the head of a PNG names them, before anything is unpacked. */
export function pngSize(file: Uint8Array): { width: number; height: number } | undefined {
  if (!isPng(file)) return undefined
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength)
  return { width: view.getUint32(16), height: view.getUint32(20) }
}

export function hasTooManyDots(file: Uint8Array): boolean {
  const size = pngSize(file)
  return size !== undefined && size.width * size.height > mostDots
}

/** What a PNG shows. Texts and further pictures in it may unpack to anything, and nobody sees them in a paper. */
function partsOf(file: Uint8Array): { name: string; whole: Uint8Array; data: Uint8Array }[] {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength)
  const parts = []
  for (let at = 8; at + 12 <= file.length;) {
    const end = at + 12 + view.getUint32(at)
    const name = String.fromCharCode(...file.subarray(at + 4, at + 8))
    if (/^(IHDR|PLTE|tRNS|IDAT|IEND)$/.test(name))
      parts.push({ name, whole: file.subarray(at, end), data: file.subarray(at + 8, end - 4) })
    at = end
  }
  return parts
}

/** Unpacks in small steps, and stops where it becomes more than a picture of this size can hold. */
function checkUnpacked(packed: Uint8Array[]): void {
  let size = 0
  const unpack = new Unzlib((piece) => {
    size += piece.length
    if (size > mostBytes) throw new Error('The picture unpacks to too much')
  })
  const step = 4096
  for (const part of packed) for (let at = 0; at < part.length; at += step) unpack.push(part.subarray(at, at + step))
}

/** Puts a JPEG or PNG into a file. A small one that unpacks to much is refused. */
export async function embedPicture(pdf: PDFDocument, file: Uint8Array): Promise<PDFImage> {
  // It stays packed.
  if (begins(file, 0xff, 0xd8)) return pdf.embedJpg(file)
  if (!isPng(file)) throw new Error('No picture that a PDF can hold')
  if (hasTooManyDots(file)) throw new Error('The picture has too many dots')
  const parts = partsOf(file)
  checkUnpacked(parts.flatMap(({ name, data }) => (name === 'IDAT' ? [data] : [])))
  const shown = new Blob([file.slice(0, 8), ...parts.map(({ whole }) => whole.slice())])
  return pdf.embedPng(await shown.arrayBuffer())
}
