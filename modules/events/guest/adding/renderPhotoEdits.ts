import { beginsRight } from '~/packages/core/languages/beginsRight'

/** A sticker or a caption on a photo. `x` and `y` are its centre, in percent of the photo. */
export type PhotoOverlay = {
  type: 'sticker' | 'caption'
  content: string
  x: number
  y: number
  /** In degrees. */
  rotation: number
  scale: number
  fontSize?: number
  color?: string
}

export const usualCaption = { fontSize: 24, color: '#fff' }

/** How large letters are on a photo of this width, in its pixels. */
export const letterSize = ({ type, fontSize = usualCaption.fontSize }: PhotoOverlay, width: number): number =>
  Math.round(type === 'sticker' ? width * 0.08 : (fontSize * width) / 400)

/** That of the headings, which the page has loaded by then. */
const captionFont = () =>
  getComputedStyle(document.documentElement).getPropertyValue('--font-heading').trim() || 'sans-serif'

function drawOverlay(context: CanvasRenderingContext2D, overlay: PhotoOverlay, size: number): void {
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  if (overlay.type === 'sticker') {
    context.font = `${size}px serif`
    context.fillText(overlay.content, 0, 0)
    return
  }
  context.font = `bold ${size}px ${captionFont()}`
  context.direction = beginsRight(overlay.content) ? 'rtl' : 'ltr'
  context.lineJoin = 'round'
  context.strokeStyle = 'rgba(0,0,0,0.5)'
  context.lineWidth = size * 0.08
  context.strokeText(overlay.content, 0, 0)
  context.fillStyle = overlay.color ?? usualCaption.color
  context.fillText(overlay.content, 0, 0)
}

/** The photo with all that was put on it, as a file of its own. Nothing where the browser can't make one. */
export async function renderPhotoEdits(photo: HTMLImageElement, overlays: PhotoOverlay[]): Promise<File | undefined> {
  const { naturalWidth: width, naturalHeight: height } = photo
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d')
  if (!context || !width) return undefined
  context.drawImage(photo, 0, 0)
  for (const overlay of overlays) {
    context.save()
    context.translate((overlay.x * width) / 100, (overlay.y * height) / 100)
    context.rotate((overlay.rotation * Math.PI) / 180)
    context.scale(overlay.scale, overlay.scale)
    drawOverlay(context, overlay, letterSize(overlay, width))
    context.restore()
  }
  const made = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
  return made ? new File([made], `edited-${Date.now()}.jpg`, { type: 'image/jpeg' }) : undefined
}
