import { loadBrandHeading } from '~/shared/fonts/workspaceFonts'
import { type DrawnLogo, drawOverlay, type Overlay, type PictureOrder } from './drawing'
import type { Drawn, DrawRequest } from './drawWorker'
import type { OverlayPosition } from './overlay'
import type { QuoteStyle } from './pictureDraft'

export type PostLogo = { type: 'image' | 'text' | ''; imageUrl?: string; text?: string }
export type SingleImageRequest = {
  imageUrl: string
  quoteText: string
  quoteStyle?: QuoteStyle
  textPosition?: OverlayPosition
  logoEnabled: boolean
  logo: PostLogo
}
export type SlideRequest = {
  imageUrl: string
  text: string
  textPosition?: OverlayPosition
  slideNumber: number
  isLastSlide: boolean
}
export type CarouselOptions = { textOverlayEnabled: boolean; logoEnabled: boolean; logo: PostLogo }

/** In pixels: what a drawing without a size of its own gets. */
const usual = 1080

/** Only a page reads drawings, and some name no size. */
async function readDrawing(file: Blob): Promise<ImageBitmap> {
  const drawing = new Image()
  const address = URL.createObjectURL(file)
  try {
    drawing.src = address
    await drawing.decode()
    const scale = usual / Math.max(drawing.naturalWidth, drawing.naturalHeight, 1)
    const [width = usual, height = usual] = [drawing.naturalWidth, drawing.naturalHeight].map(
      (length) => Math.round(length * scale) || usual,
    )
    const canvas = new OffscreenCanvas(width, height)
    canvas.getContext('2d')?.drawImage(drawing, 0, 0, width, height)
    return canvas.transferToImageBitmap()
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** A picture, ready to be drawn. */
export async function loadCanvasImage(address: string): Promise<ImageBitmap> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
  const file = await answer.blob()
  return file.type.startsWith('image/svg') ? readDrawing(file) : createImageBitmap(file)
}

/** One that can't be had is left out. */
async function loadLogo({ type, imageUrl, text }: PostLogo): Promise<DrawnLogo> {
  if (type === 'text') return text?.trim() ? { text: text.trim() } : undefined
  if (type !== 'image' || !imageUrl) return undefined
  return loadCanvasImage(imageUrl).then(
    (picture) => ({ picture }),
    (error: unknown) => {
      console.warn('Failed to load logo image:', error)
      return undefined
    },
  )
}

const waiting = new Map<number, { resolve: (drawn: Drawn) => void; reject: (error: Error) => void }>()
let worker: Worker | undefined
let count = 0

function openWorker(): Worker {
  const opened = new Worker(new URL('./drawWorker.ts', import.meta.url), { type: 'module' })
  opened.addEventListener('message', ({ data }: MessageEvent<Drawn>) => {
    const asked = waiting.get(data.id)
    waiting.delete(data.id)
    if (data.problem) asked?.reject(new Error(data.problem))
    else asked?.resolve(data)
  })
  opened.addEventListener('error', ({ message }) => {
    worker = undefined
    for (const { reject } of waiting.values()) reject(new Error(message || 'The pictures could not be drawn'))
    waiting.clear()
  })
  return opened
}

/** Draws beside the page, which answers meanwhile. */
function draw(order: PictureOrder, isForFile: boolean): Promise<Drawn> {
  worker ??= openWorker()
  const id = ++count
  return new Promise((resolve, reject) => {
    waiting.set(id, { resolve, reject })
    worker!.postMessage({ id, order, isForFile } satisfies DrawRequest, [order.picture, order.overlay])
  })
}

const boldWeight = 700

/** In the typeface of the brand. */
async function orderOf(picture: ImageBitmap, overlay: Omit<Overlay, 'family'>): Promise<PictureOrder> {
  const hasWords = overlay.text.trim() !== '' || (overlay.logo && 'text' in overlay.logo)
  const family = hasWords ? await loadBrandHeading(boldWeight) : undefined
  return { picture, overlay: drawOverlay({ ...overlay, family }) }
}

async function singleOrder(post: SingleImageRequest): Promise<PictureOrder> {
  const { imageUrl, quoteText, quoteStyle = 'minimal', textPosition = 'middle-center' } = post
  const [picture, logo] = await Promise.all([
    loadCanvasImage(imageUrl),
    post.logoEnabled ? loadLogo(post.logo) : undefined,
  ])
  return orderOf(picture, { text: quoteText, position: textPosition, quoteStyle, logo })
}

async function slideOrder(slide: SlideRequest, options: CarouselOptions): Promise<PictureOrder> {
  const { imageUrl, text, textPosition = 'bottom-center', isLastSlide } = slide
  const hasLogo = isLastSlide && options.logoEnabled
  const [picture, logo] = await Promise.all([loadCanvasImage(imageUrl), hasLogo ? loadLogo(options.logo) : undefined])
  return orderOf(picture, { text: options.textOverlayEnabled ? text : '', position: textPosition, logo })
}

const fileOf = async (order: PictureOrder): Promise<Blob> => {
  const { file } = await draw(order, true)
  if (!file) throw new Error('Failed to create blob')
  return file
}

export const renderSingleImagePost = async (post: SingleImageRequest) => fileOf(await singleOrder(post))
export const renderCarouselSlide = async (slide: SlideRequest, options: CarouselOptions) =>
  fileOf(await slideOrder(slide, options))

/** The same for the screen. */
export const previewSingleImagePost = async (post: SingleImageRequest) =>
  (await draw(await singleOrder(post), false)).picture
export const previewCarouselSlide = async (slide: SlideRequest, options: CarouselOptions) =>
  (await draw(await slideOrder(slide, options), false)).picture
