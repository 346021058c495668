export type MadePicture = { picture: Blob; width: number; height: number }

const encode = (canvas: HTMLCanvasElement, type: string, quality: number) =>
  new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality))

/** WebP where the browser writes it, else JPEG. What is smaller than this shows nothing. */
const emptyBelow = 500

export async function encodePicture(canvas: HTMLCanvasElement, quality = 0.8): Promise<Blob | null> {
  const webp = await encode(canvas, 'image/webp', quality)
  if (webp?.type === 'image/webp' && webp.size > emptyBelow) return webp
  const jpeg = await encode(canvas, 'image/jpeg', 0.85)
  return jpeg && jpeg.size > emptyBelow ? jpeg : null
}

export function newCanvas(width: number, height: number, ground?: string) {
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The browser has no canvas')
  if (ground) {
    context.fillStyle = ground
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  return { canvas, context }
}

type Drawable = { source: CanvasImageSource; width: number; height: number }

/** The picture within a box of this side, never enlarged. */
export async function scaledPicture(
  { source, width, height }: Drawable,
  side: number,
  quality?: number,
  ground?: string,
) {
  const scale = Math.min(1, side / width, side / height)
  const { canvas, context } = newCanvas(width * scale, height * scale, ground)
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, 0, 0, canvas.width, canvas.height)
  return encodePicture(canvas, quality)
}

/** A grid loads many of them, on phones too. */
const heaviest = 30_000

/** The same for tiles: of pictures with much detail coarser, until it is light enough. */
export async function tilePicture(picture: Drawable, side: number, quality: number, ground?: string) {
  for (const part of [1, 0.6, 0.3]) {
    const made = await scaledPicture(picture, side, quality * part, ground)
    if (!made || made.size <= heaviest) return made
  }
  return scaledPicture(picture, side / 2, quality * 0.3, ground)
}
