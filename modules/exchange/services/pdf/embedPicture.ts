import type { PDFDocument, PDFRef } from '@cantoo/pdf-lib'
import { openImage } from '~/modules/exchange/services/drawn/openImage'
import { pngSize } from '~/packages/core/pdf/embedPicture'

const begins = (bytes: Uint8Array, ...signature: number[]) => signature.every((byte, at) => bytes[at] === byte)

type Photo = { width: number; height: number; components: number }

/** A photo that readers show as it is: upright, and in colours that mean the same to all of them. */
function readPhoto(bytes: Uint8Array): Photo | undefined {
  if (!begins(bytes, 0xff, 0xd8)) return undefined
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  for (let at = 2; at + 9 < bytes.length; at += 2 + view.getUint16(at + 2)) {
    if (bytes[at] !== 0xff) return undefined
    const marker = bytes[at + 1] ?? 0
    if (marker === 0xe1 && isTurned(view, at + 4)) return undefined
    if (marker === 0xe2 && hasOwnColors(bytes.subarray(at + 4, at + 2 + view.getUint16(at + 2)))) return undefined
    const isFrame = marker >= 0xc0 && marker <= 0xc2
    if (!isFrame) continue
    const components = bytes[at + 9] ?? 0
    if (view.getUint8(at + 4) !== 8 || components === 4) return undefined
    return { height: view.getUint16(at + 5), width: view.getUint16(at + 7), components }
  }
  return undefined
}

/** Whether a photo says that it was taken with the camera on its side. */
function isTurned(view: DataView, start: number): boolean {
  if (view.getUint32(start) !== 0x45786966) return false
  const base = start + 6
  const isLittle = view.getUint16(base) === 0x4949
  const directory = base + view.getUint32(base + 4, isLittle)
  if (directory + 2 > view.byteLength) return false
  const count = view.getUint16(directory, isLittle)
  for (let entry = directory + 2; entry < directory + 2 + count * 12 && entry + 12 <= view.byteLength; entry += 12) {
    if (view.getUint16(entry, isLittle) === 0x0112) return view.getUint16(entry + 8, isLittle) !== 1
  }
  return false
}

/** Whether a photo was taken for more colours than files have, as by many phones: readers would show it duller. */
function hasOwnColors(profile: Uint8Array): boolean {
  const words = new TextDecoder('latin1').decode(profile).replaceAll('\0', '')
  return words.startsWith('ICC_PROFILE') && /Display P3|Adobe RGB|ProPhoto/.test(words)
}

/** The packed lines of a picture that has no transparency: they go into a file as they are. */
function readPlainPng(bytes: Uint8Array) {
  const size = pngSize(bytes)
  if (!size) return undefined
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const [depth, kind, interlace] = [bytes[24], bytes[25], bytes[28]]
  if (depth !== 8 || (kind !== 0 && kind !== 2) || interlace) return undefined
  const parts: Uint8Array[] = []
  for (let at = 8; at + 12 <= bytes.length;) {
    const length = view.getUint32(at)
    const name = String.fromCharCode(...bytes.subarray(at + 4, at + 8))
    if (name === 'tRNS') return undefined
    if (name === 'IDAT') parts.push(bytes.subarray(at + 8, at + 8 + length))
    at += 12 + length
  }
  return { ...size, colors: kind === 2 ? 3 : 1, lines: joined(parts) }
}

function joined(parts: Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0))
  let at = 0
  for (const part of parts) {
    bytes.set(part, at)
    at += part.length
  }
  return bytes
}

async function pack(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  const packed = new Blob([bytes]).stream().pipeThrough(new CompressionStream('deflate'))
  return new Uint8Array(await new Response(packed).arrayBuffer())
}

/** Each line as what it differs from the one above, which packs much smaller. */
function asDifferences(values: Uint8Array, rowLength: number): Uint8Array<ArrayBuffer> {
  const rows = values.length / rowLength
  const bytes = new Uint8Array(values.length + rows)
  for (let row = 0; row < rows; row++) {
    const [from, to] = [row * rowLength, row * (rowLength + 1)]
    bytes[to] = 2
    for (let at = 0; at < rowLength; at++)
      bytes[to + 1 + at] = (values[from + at] ?? 0) - (row ? (values[from + at - rowLength] ?? 0) : 0)
  }
  return bytes
}

const mostPixels = 4096 * 4096

async function pixelsOf(file: Blob) {
  const image = await openImage(file)
  const isDrawing = file.type.includes('svg')
  // A drawing has as many pixels as one likes.
  const wanted = isDrawing ? 2400 / Math.max(image.naturalWidth, image.naturalHeight) : 1
  const scale = Math.min(wanted, Math.sqrt(mostPixels / (image.naturalWidth * image.naturalHeight)))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(image.naturalWidth * scale))
  canvas.height = Math.max(1, Math.round(image.naturalHeight * scale))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The browser has no room to draw')
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return { canvas, context, data: context.getImageData(0, 0, canvas.width, canvas.height).data }
}

const isPhotoFile = ({ type }: Blob) => /jpe?g|webp|avif|heic/.test(type)

/** How much heavier a photo may be in the file, where readers do not know its kind. */
const heaviest = 1.25
const qualities = [0.92, 0.85, 0.78, 0.7]

async function asPhoto(canvas: HTMLCanvasElement, most: number): Promise<Blob | null> {
  let drawn: Blob | null = null
  for (const quality of qualities) {
    // oxlint-disable-next-line no-await-in-loop -- the next one is only needed where this one is too heavy
    drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
    if (!drawn || drawn.size <= most) break
  }
  return drawn
}

/** A picture as the browser shows it. It shows also damaged ones, which other programs refuse. */
export async function drawnAgain(picture: Uint8Array<ArrayBuffer>): Promise<ArrayBuffer> {
  const { canvas } = await pixelsOf(new Blob([picture]))
  const drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
  if (!drawn) throw new Error('The browser has no room to draw')
  return drawn.arrayBuffer()
}

/** Whether other programs show the file as browsers do: upright, and in the same colours. */
export const isPlainPicture = (bytes: Uint8Array): boolean =>
  !!readPhoto(bytes) || begins(bytes, 0x89, 0x50, 0x4e, 0x47)

/** A picture that other programs show, too. Drawings stay as they are; few programs know the kind in which uploads are kept. */
export async function portablePicture(file: Blob): Promise<Blob> {
  if (file.type.includes('svg') || isPlainPicture(new Uint8Array(await file.arrayBuffer()))) return file
  const { canvas, data } = await pixelsOf(file)
  let isWhole = true
  for (let at = 3; isWhole && at < data.length; at += 4) isWhole = data[at] === 255
  const type = isWhole ? 'image/jpeg' : 'image/png'
  return (await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, qualities[0]))) ?? file
}

type Entries = NonNullable<Parameters<PDFDocument['context']['stream']>[1]>

/** A picture of any kind in a file, as heavy as it was where readers know its kind. */
export async function embedPicture(pdf: PDFDocument, file: Blob): Promise<PDFRef> {
  const add = (content: Uint8Array, entries: Entries) =>
    pdf.context.register(
      pdf.context.stream(content, { Type: 'XObject', Subtype: 'Image', BitsPerComponent: 8, ...entries }),
    )
  const spaceOf = (components: number) => (components === 1 ? 'DeviceGray' : 'DeviceRGB')
  const bytes = new Uint8Array(await file.arrayBuffer())
  const photo = readPhoto(bytes)
  if (photo) {
    const { width, height, components } = photo
    return add(bytes, { Width: width, Height: height, ColorSpace: spaceOf(components), Filter: 'DCTDecode' })
  }
  const lined = (width: number, height: number, colors: number) => ({
    Width: width,
    Height: height,
    ColorSpace: spaceOf(colors),
    Filter: 'FlateDecode',
    DecodeParms: { Predictor: 15, Colors: colors, BitsPerComponent: 8, Columns: width },
  })
  const plain = readPlainPng(bytes)
  if (plain) return add(plain.lines, lined(plain.width, plain.height, plain.colors))

  const { canvas, context, data } = await pixelsOf(file)
  const { width, height } = canvas
  const covers = new Uint8Array(width * height)
  const colors = new Uint8Array(width * height * 3)
  let isWhole = true
  for (let at = 0; at < covers.length; at++) {
    const cover = data[at * 4 + 3] ?? 255
    covers[at] = cover
    isWhole &&= cover === 255
    for (let part = 0; part < 3; part++) colors[at * 3 + part] = data[at * 4 + part] ?? 0
  }
  const cover = isWhole ? undefined : await pack(asDifferences(covers, width))
  const SMask = cover && add(cover, lined(width, height, 1))
  const mask = SMask ? { SMask } : {}
  if (isPhotoFile(file)) {
    if (!isWhole) {
      // In full colour, also where little of it shows.
      for (let at = 3; at < data.length; at += 4) data[at] = 255
      context.putImageData(new ImageData(data, width, height), 0, 0)
    }
    const drawn = await asPhoto(canvas, file.size * heaviest - (cover?.length ?? 0))
    if (drawn) {
      const content = new Uint8Array(await drawn.arrayBuffer())
      return add(content, { Width: width, Height: height, ColorSpace: 'DeviceRGB', Filter: 'DCTDecode', ...mask })
    }
  }
  return add(await pack(asDifferences(colors, width * 3)), { ...lined(width, height, 3), ...mask })
}
