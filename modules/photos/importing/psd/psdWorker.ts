/*
 * Reads a file in a worker and answers with messages. For layers, each picture is sent off,
 * packed, as soon as it is read, with progress in between, and the result that refers to the
 * pictures by name comes last. For a picture, only the one of all layers together is sent. If the
 * work fails, a single message tells why.
 */
import { initializeCanvas, readPsd } from 'ag-psd'
import { psdOptions, readPsdComposite } from './psdComposite'
import type { Pixels } from './psdPixels'
import { type PsdImportResult, readPsdLayers } from './readPsdLayers'

export type PsdOrder = { file: File; wants: 'layers' | 'picture' }
export type PsdNews =
  | { kind: 'progress'; share: number }
  | { kind: 'pixels'; name: string; packed: Blob; width: number; height: number }
  | { kind: 'layers'; result: PsdImportResult }
  | { kind: 'picture'; packed: Blob }
  | { kind: 'problem'; why: 'damaged' | 'no picture' | 'too much' }

const tell = (news: PsdNews) => postMessage(news)

// Nothing is drawn with it: the reader only asks for room for pixels.
initializeCanvas(
  () => {
    throw new Error('There is no canvas here')
  },
  (width, height) => new ImageData(width, height),
)

/** A canvas of the browser holds no more. */
const mostPixels = 200_000_000

/** What would be too large for a canvas is taken with gaps. */
function withinRoom({ width, height, data }: Pixels): Pixels {
  // The step must satisfy both the area and the longer side. A picture of 20000 by 15000 has 300
  // million pixels, so each limit asks for step 2, and 10000 by 7500 remain.
  const step = Math.max(
    Math.ceil(Math.sqrt((width * height) / mostPixels)),
    Math.ceil(Math.max(width, height) / 16_000),
  )
  if (step <= 1) return { width, height, data }
  const [wide, high] = [Math.floor(width / step), Math.floor(height / step)]
  // Seen as 32-bit numbers, a pixel is copied in one go with its four channels. The view needs an
  // offset that is a multiple of four.
  const [from, to] = [new Uint32Array(data.buffer, data.byteOffset, width * height), new Uint32Array(wide * high)]
  for (let row = 0; row < high; row++)
    for (let column = 0; column < wide; column++)
      to[row * wide + column] = from[row * step * width + column * step] ?? 0
  return { width: wide, height: high, data: new Uint8ClampedArray(to.buffer) }
}

/**
 * The size handed back is that of the packed picture, which may be smaller than the one given.
 */
async function pack(pixels: Pixels): Promise<{ packed: Blob; width: number; height: number }> {
  const { width, height, data } = withinRoom(pixels)
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')?.putImageData(new ImageData(data, width, height), 0, 0)
  return { packed: await canvas.convertToBlob(), width, height }
}

async function work({ file, wants }: PsdOrder): Promise<void> {
  if (wants === 'picture') {
    const picture = await readPsdComposite(file)
    return tell(
      picture ? { kind: 'picture', packed: (await pack(picture)).packed } : { kind: 'problem', why: 'no picture' },
    )
  }
  const psd = readPsd(await file.arrayBuffer(), psdOptions)
  let count = 0
  // The picture is sent before its name is returned, so the receiver has it before any layer
  // mentions it.
  const keep = async (pixels: Pixels) => {
    const name = `pixels-${++count}`
    tell({ kind: 'pixels', name, ...(await pack(pixels)) })
    return name
  }
  const onProgress = (share: number) => tell({ kind: 'progress', share })
  // The name without its ending goes to the single layer of a file that yields no others: trip.psd
  // becomes trip.
  const result = await readPsdLayers(psd, keep, onProgress, file.name.replace(/\.\w+$/, ''))
  tell({ kind: 'layers', result })
}

addEventListener('message', ({ data }: MessageEvent<PsdOrder>) => {
  work(data).catch((error: unknown) => {
    console.warn('The file could not be read:', error)
    // Room that cannot be had for a buffer shows as a RangeError, or as a message that speaks of
    // memory.
    const isTooMuch = error instanceof RangeError || /memory/i.test(String(error))
    tell({ kind: 'problem', why: isTooMuch ? 'too much' : 'damaged' })
  })
})
