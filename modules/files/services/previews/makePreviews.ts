import { decodeText } from '~/packages/core/files/decodeText'
import { isForeignPicture, shownPicture } from '~/packages/core/files/shownPicture'
import { scaledPicture, tilePicture } from './pictures'

export type FilePreviews = {
  /** For tiles. */
  thumb320: Blob | null
  /** For the open file, where it is not shown itself. */
  preview1600: Blob | null
  /** Of pictures, in their own pixels. */
  width?: number
  height?: number
}

/** Each decoded picture takes four bytes a pixel: two at a time are enough. */
const mostDrawing = 2
let drawing = 0
const waiting: (() => void)[] = []

async function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  if (drawing >= mostDrawing) await new Promise<void>((resolve) => waiting.push(resolve))
  drawing++
  try {
    return await work()
  } finally {
    drawing--
    waiting.shift()?.()
  }
}

async function ofCanvas(canvas: HTMLCanvasElement | null): Promise<FilePreviews | null> {
  if (!canvas) return null
  const drawn = { source: canvas, width: canvas.width, height: canvas.height }
  const [thumb320, preview1600] = await Promise.all([tilePicture(drawn, 320, 0.75), scaledPicture(drawn, 1600)])
  return { thumb320, preview1600 }
}

async function ofPicture(file: Blob): Promise<FilePreviews | null> {
  const source = await createImageBitmap(file)
  const { width, height } = source
  try {
    const picture = { source, width, height }
    const isLarge = Math.max(width, height) > 1600 || file.size > 1_000_000
    return {
      // Wide pictures are cropped by their tile, so the short side counts.
      thumb320: await tilePicture(
        picture,
        Math.min(480, 320 * (Math.max(width, height) / Math.min(width, height))),
        0.72,
      ),
      preview1600: isLarge ? await scaledPicture(picture, 1600) : null,
      width,
      height,
    }
  } finally {
    source.close()
  }
}

async function ofDrawing(file: Blob): Promise<FilePreviews | null> {
  const { cleanSvg } = await import('~/shared/markup/cleanMarkup')
  const clean = cleanSvg(decodeText(await file.arrayBuffer()))
  if (!clean) return null
  const picture = new Image()
  const address = URL.createObjectURL(new Blob([clean], { type: 'image/svg+xml;charset=utf-8' }))
  try {
    picture.src = address
    await picture.decode()
    const [width, height] = [picture.naturalWidth || 1600, picture.naturalHeight || 1600]
    // Drawings are sharp at any size.
    const scale = 1600 / Math.max(width, height)
    const drawn = { source: picture, width: width * scale, height: height * scale }
    const ground = '#ffffff'
    return {
      thumb320: await tilePicture(drawn, 320, 0.8, ground),
      preview1600: await scaledPicture(drawn, 1600, 0.88, ground),
      width,
      height,
    }
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** So many paragraphs fill any first page. */
const blocksOfPage = 60

async function ofWord(file: File): Promise<FilePreviews | null> {
  const [{ readWordFile }, { wordAsPdf }] = await Promise.all([
    import('~/modules/exchange/services/word/readWord'),
    import('~/modules/exchange/services/word/wordAsPdf'),
  ])
  const text = await readWordFile(file)
  return typeof text === 'string' ? null : ofPdf(await wordAsPdf(text, file.name, blocksOfPage))
}

async function ofPdf(file: Blob): Promise<FilePreviews | null> {
  const { openPdf } = await import('~/modules/exchange/services/importing/readPdf')
  const pdf = await openPdf(await file.arrayBuffer())
  if (pdf === 'locked') return null
  try {
    const { picture } = await pdf.readPage(1)
    const { thumb320, preview1600 } = (await ofPicture(picture)) ?? { thumb320: null, preview1600: null }
    return { thumb320, preview1600: preview1600 ?? picture }
  } finally {
    pdf.close()
  }
}

/** Photos and scans that few browsers show are seen by their pictures alone. */
async function ofForeign(file: File): Promise<FilePreviews | null> {
  const shown = await shownPicture(file)
  const made = shown && (await ofPicture(shown))
  return made ? { ...made, preview1600: made.preview1600 ?? shown } : null
}

async function draw(file: File): Promise<FilePreviews | null> {
  const name = file.name.toLowerCase()
  const type = file.type.toLowerCase()
  if (type.startsWith('video/')) return ofCanvas(await (await import('./videoFrame')).extractVideoFrame(file))
  if (type.startsWith('audio/')) return ofCanvas(await (await import('./textCards')).drawSound(file))
  if (type === 'text/csv' || name.endsWith('.csv')) return ofCanvas(await (await import('./textCards')).drawCsv(file))
  if (type === 'image/svg+xml' || name.endsWith('.svg')) return ofDrawing(file)
  if (type === 'application/pdf' || name.endsWith('.pdf')) return ofPdf(file)
  if (name.endsWith('.docx')) return ofWord(file)
  if (name.endsWith('.pptx')) return ofCanvas(await (await import('./officePreview')).drawSlides(file))
  if (isForeignPicture(file)) return ofForeign(file)
  if (type.startsWith('image/')) return ofPicture(file)
  if (type.startsWith('text/') || /\.(txt|md)$/.test(name)) {
    const lines = decodeText(await file.slice(0, 4000).arrayBuffer(), file.size > 4000)
      .split('\n')
      .filter((line) => line.trim())
    return lines.length > 0 ? ofCanvas((await import('./textCards')).drawText(lines, 1200, 1600)) : null
  }
  return null
}

/** The two pictures that stand for a file; null for what has none, or cannot be read. */
export async function makePreviews(file: File): Promise<FilePreviews | null> {
  return inTurn(() => draw(file)).catch((error: unknown) => {
    console.warn('[previews]', file.name, error)
    return null
  })
}
