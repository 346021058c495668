import { squareOf, wholePhoto, type PhotoCrop } from './photoCrop'

const edge = 320

/** A part of a picture as a small square, which is all that a face beside a name needs. */
export async function squarePicture(file: Blob, crop: PhotoCrop = wholePhoto): Promise<Blob> {
  const picture = await createImageBitmap(file)
  const { left, top, side } = squareOf(picture, crop)
  const canvas = new OffscreenCanvas(edge, edge)
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('This browser cannot draw pictures')
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(picture, left, top, side, side, 0, 0, edge, edge)
  picture.close()
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
}
