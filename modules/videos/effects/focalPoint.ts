import { createRenderCanvas } from './renderCanvas'

/** Percents of a picture. */
export type Point = { x: number; y: number }

type Face = { boundingBox: { x: number; y: number; width: number; height: number } }
type FaceDetector = new (options: { maxDetectedFaces: number; fastMode: boolean }) => {
  detect: (image: CanvasImageSource) => Promise<Face[]>
}

export const sizeOfImage = (image: HTMLImageElement | ImageBitmap) =>
  'naturalWidth' in image
    ? { width: image.naturalWidth, height: image.naturalHeight }
    : { width: image.width, height: image.height }

/** The middle of all faces, where the browser can find them. */
export async function detectFaceCentre(image: HTMLImageElement | ImageBitmap): Promise<Point | undefined> {
  const { FaceDetector: Detector } = globalThis as { FaceDetector?: FaceDetector }
  if (!Detector) return undefined
  try {
    const faces = await new Detector({ maxDetectedFaces: 5, fastMode: false }).detect(image)
    if (faces.length === 0) return undefined
    const { width, height } = sizeOfImage(image)
    const sum = (of: (face: Face['boundingBox']) => number) =>
      faces.reduce((all, { boundingBox }) => all + of(boundingBox), 0) / faces.length
    return {
      x: (sum((box) => box.x + box.width / 2) / width) * 100,
      y: (sum((box) => box.y + box.height / 2) / height) * 100,
    }
  } catch {
    return undefined
  }
}

const luminance = (pixels: Uint8ClampedArray, at: number) =>
  0.299 * pixels[at]! + 0.587 * pixels[at + 1]! + 0.114 * pixels[at + 2]!

/** Where strong colours and darker parts are: there is what a picture shows. */
export function focalPointOf(pixels: Uint8ClampedArray, width: number, height: number): Point | undefined {
  let lightest = 0
  for (let at = 0; at < pixels.length; at += 4)
    if (pixels[at + 3]! >= 20) lightest = Math.max(lightest, luminance(pixels, at))
  let [total, columns, rows] = [0, 0, 0]
  for (let at = 0; at < pixels.length; at += 4) {
    if (pixels[at + 3]! < 20) continue
    const light = luminance(pixels, at)
    const [red, green, blue] = [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!]
    const chroma = Math.max(red, green, blue) - Math.min(red, green, blue)
    if ((light > 230 && chroma < 25) || (light < 15 && chroma < 15)) continue
    const weight = (0.5 * chroma) / 255 + 0.5 * (1 - light / Math.max(lightest, 1)) + 0.1
    const index = at / 4
    total += weight
    columns += weight * (index % width)
    rows += weight * Math.floor(index / width)
  }
  return total < 3 ? undefined : { x: (columns / total / width) * 100, y: (rows / total / height) * 100 }
}

const near = 48
type Color = [red: number, green: number, blue: number]

/** Makes whatever has the colours of the picture's edges clear: a subject rarely stands there. */
export function clearBackground(pixels: Uint8ClampedArray, width: number, height: number): void {
  const edge = Math.max(1, Math.round(Math.min(width, height) * 0.06))
  const colorAt = (at: number): Color => [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!]
  const isNear = (one: Color, other: Color) =>
    Math.hypot(one[0] - other[0], one[1] - other[1], one[2] - other[2]) < near
  const found: { color: Color; count: number }[] = []
  let all = 0
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      if (x >= edge && x < width - edge && y >= edge && y < height - edge) continue
      all++
      const color = colorAt((y * width + x) * 4)
      const known = found.find((one) => isNear(one.color, color))
      if (known) known.count++
      else found.push({ color, count: 1 })
    }
  const background = found.filter(({ count }) => count > all * 0.05)
  for (let at = 0; at < pixels.length; at += 4) {
    const color = colorAt(at)
    if (background.some((one) => isNear(one.color, color))) pixels[at + 3] = 0
  }
}

const analysed = 96

/** `standsOut` leaves the background out of it. */
export function findFocalPoint(image: HTMLImageElement | ImageBitmap, standsOut = false): Point | undefined {
  try {
    const size = sizeOfImage(image)
    const scale = Math.min(1, analysed / Math.max(size.width, size.height))
    const [width, height] = [Math.max(1, Math.round(size.width * scale)), Math.max(1, Math.round(size.height * scale))]
    const { ctx } = createRenderCanvas(width, height, true)
    ctx.drawImage(image, 0, 0, width, height)
    const { data } = ctx.getImageData(0, 0, width, height)
    if (standsOut) clearBackground(data, width, height)
    return focalPointOf(data, width, height)
  } catch {
    return undefined
  }
}
