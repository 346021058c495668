import { loadImagePixels } from './readLogo'

const logoHeight = 240

/** A logo as a PNG, whatever it was: a PDF holds no SVG. */
export async function logoInPixels(url: string): Promise<string> {
  const image = (await loadImagePixels(url, 64))?.image
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')
  if (!image?.naturalHeight || !context) return url
  canvas.height = logoHeight
  canvas.width = Math.round((image.naturalWidth / image.naturalHeight) * logoHeight)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/png')
}
