/** Whether a pixel was drawn: neither clear nor white. */
const isInk = (pixels: Uint8ClampedArray, at: number) =>
  pixels[at + 3]! > 10 && (pixels[at]! < 250 || pixels[at + 1]! < 250 || pixels[at + 2]! < 250)

/** A signature cut to its ink. One without any comes back whole. */
export function trimSignatureCanvas(canvas: HTMLCanvasElement, format = 'image/png', quality = 1): string {
  const { width, height } = canvas
  const whole = () => canvas.toDataURL(format, quality)
  const pen = canvas.getContext('2d')
  if (!pen || width === 0 || height === 0) return whole()
  const pixels = pen.getImageData(0, 0, width, height).data
  let [left, top, right, bottom] = [width, height, -1, -1]
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (!isInk(pixels, (y * width + x) * 4)) continue
      left = Math.min(left, x)
      right = Math.max(right, x)
      top = Math.min(top, y)
      bottom = y
    }
  }
  if (right < 0) return whole()
  const cut = document.createElement('canvas')
  cut.width = right - left + 1
  cut.height = bottom - top + 1
  const copy = cut.getContext('2d')
  if (!copy) return whole()
  copy.drawImage(canvas, -left, -top)
  return cut.toDataURL(format, quality)
}

/** The same for a signature that is a picture already. Whatever cannot be read comes back as it is. */
export async function trimSignatureImage(address: string): Promise<string> {
  if (!address.startsWith('data:image')) return address
  try {
    const picture = new Image()
    picture.src = address
    await picture.decode()
    const canvas = document.createElement('canvas')
    canvas.width = picture.naturalWidth
    canvas.height = picture.naturalHeight
    const pen = canvas.getContext('2d')
    if (!pen || canvas.width === 0 || canvas.height === 0) return address
    pen.drawImage(picture, 0, 0)
    return trimSignatureCanvas(canvas)
  } catch {
    return address
  }
}
