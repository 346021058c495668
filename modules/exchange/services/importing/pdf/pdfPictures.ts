/*
 * Turns a picture mark into an image element and the file it shows. The pixels are fetched, the
 * matrix is split into a box, an angle and a mirroring, and the part that clip and page leave
 * visible is drawn upright into a canvas of its own and encoded. The turn never enters the pixels:
 * cutting happens in a frame turned back about the picture's middle, and the element carries the
 * angle. An undefined result means that the picture can't be made here, 'unseen' that nothing of
 * it would show.
 */
import type { PDFPageProxy } from 'pdfjs-dist'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyMatrix, type Box, type Matrix, type Point } from '~/shared/drawing/vectors/geometry'
import { transformPath } from '~/shared/drawing/vectors/paths/pathCommands'
import { objectOf } from './pageReader'
import { boxOfPath, commonPart } from './pdfClips'
import type { PdfMark } from './pdfMarks'
import { pathWithin, round, rounded } from './pdfShapes'
import { isAxisAlignedRectPath } from '~/shared/drawing/vectors/paths/pathBoxes'

type PictureMark = Extract<PdfMark, { kind: 'picture' }>
type Pixels = {
  width: number
  height: number
  bitmap?: ImageBitmap
  data?: Uint8ClampedArray | Uint8Array
  kind?: number
}

/**
 * Sides are rounded but never fall below 1, since a canvas without area can't be turned into a
 * file.
 */
export const emptyCanvas = (width: number, height: number) => {
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The browser has no room to draw')
  return { canvas, context }
}

/** Photos stay small; what lets light through, and drawings with few colours, keep every pixel. */
export async function fileOfCanvas(canvas: HTMLCanvasElement, name: string): Promise<File> {
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!png) throw new Error('The browser could not draw this picture')
  const { data } = emptyOrOwn(canvas).getImageData(0, 0, canvas.width, canvas.height)
  // Every fourth byte is the alpha of a pixel. One value below 255 rules out JPEG, which can't
  // hold transparency.
  const isWhole = !data.some((value, at) => at % 4 === 3 && value < 255)
  const photo = isWhole && (await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.92)))
  // JPEG has to be less than half as large: beside a PNG of 400 kB one of 199 kB is taken, one of
  // 200 kB is not.
  const file = photo && photo.size < png.size / 2 ? photo : png
  return new File([file], `${name}.${file === png ? 'png' : 'jpg'}`, { type: file.type })
}

function emptyOrOwn(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The browser has no room to draw')
  return context
}

function drawPixels({ width, height, bitmap, data, kind }: Pixels): HTMLCanvasElement | undefined {
  const { canvas, context } = emptyCanvas(width, height)
  if (bitmap) {
    context.drawImage(bitmap, 0, 0)
    return canvas
  }
  // Kind 2 has three bytes for a pixel and kind 3 has four. Others give nothing, which
  // pictureElement passes on as undefined.
  if (!data || (kind !== 2 && kind !== 3)) return undefined
  const step = kind === 2 ? 3 : 4
  const pixels = context.createImageData(width, height)
  // With three bytes each, pixel 5 is read from 15 to 17 and written from 20 to 22, with 255 as
  // its alpha.
  for (let at = 0; at < width * height; at++) {
    for (let part = 0; part < 3; part++) pixels.data[at * 4 + part] = data[at * step + part] ?? 0
    pixels.data[at * 4 + 3] = step === 4 ? (data[at * 4 + 3] ?? 255) : 255
  }
  context.putImageData(pixels, 0, 0)
  return canvas
}

type Drawn = { file: File; element: CanvasElement }

/** The picture that a mark names, in its own pixels. */
export async function openPicture(picture: PictureMark['picture'], page: PDFPageProxy) {
  const pixels = (typeof picture === 'string' ? await objectOf(page, picture) : picture) as Pixels | null
  return pixels ? drawPixels(pixels) : undefined
}

/** How a picture lies on its page before it is turned about its middle; nothing for one that leans. */
export function placeOfPicture({ a, b, c, d, e, f }: Matrix) {
  // The matrix lays a square of side 1 on the page, so (a, b) is its lower edge and (c, d) its
  // upright one; their lengths are the size.
  const [width, height] = [Math.hypot(a, b), Math.hypot(c, d)]
  // The sum is width times height times the cosine between the edges, so anything more than about
  // 0.6 degrees off a right angle counts as leaning.
  if (Math.abs(a * c + b * d) > 0.01 * width * height) return undefined
  // In the file pictures stand on their feet, and the page counts downwards.
  const isMirrored = a * d - b * c > 0
  const own = (Math.atan2(b, a) * 180) / Math.PI
  // One that is mirrored from side to side need not be turned.
  const isFlipped = isMirrored && Math.abs(own) > 90
  const middle = { x: e + (a + c) / 2, y: f + (b + d) / 2 }
  const box: Box = { x: middle.x - width / 2, y: middle.y - height / 2, width, height }
  // With a = -200 and d = -100 the picture is mirrored and own is 180. It is flipped, and the
  // angle becomes 180 - 180 = 0.
  return { middle, box, isMirrored, isFlipped, angle: isFlipped ? own - Math.sign(own) * 180 : own }
}

/** Draws a picture upright into a box of its own size. */
export function drawUpright(
  context: CanvasRenderingContext2D,
  source: HTMLCanvasElement,
  { isFlipped, isMirrored }: { isFlipped: boolean; isMirrored: boolean },
): void {
  // Each mirroring throws the picture to the negative side of its axis; the last two numbers bring
  // it back into view.
  if (isFlipped) context.transform(-1, 0, 0, 1, source.width, 0)
  else if (isMirrored) context.transform(1, 0, 0, -1, 0, source.height)
  context.drawImage(source, 0, 0)
}

/** A picture of the file, cut to what is seen of it. Nothing for a kind that only the reader can draw. */
export async function pictureElement(
  { picture, matrix, clip, cover, blend }: PictureMark,
  page: PDFPageProxy,
  pageBox: Box,
  name: string,
): Promise<Drawn | 'unseen' | undefined> {
  const source = await openPicture(picture, page)
  if (!source) return undefined
  const place = placeOfPicture(matrix)
  if (!place) return undefined
  const { middle, box: whole, angle } = place
  const { width, height } = whole
  if (width < 0.1 || height < 0.1) return 'unseen'
  const isLevel = Math.abs(angle) < 0.05
  // The clip is turned back by the picture's angle, so that it can be compared with the upright
  // box.
  const cut = clip && { ...clip, commands: transformPath(clip.commands, turnAround(middle, isLevel ? 0 : -angle)) }
  const cutBox = cut && boxOfPath(cut)
  // Turning leaves tiny errors in the coordinates. Rounded, a box is still known as one, and then
  // cropping the canvas is enough without a clipPath.
  const isBoxCut = cut && isAxisAlignedRectPath(cut.commands.map(rounded))
  const room = cutBox ? commonPart(whole, cutBox) : whole
  // The page's edges are level only where the picture is, so a turned one is cut by its clip
  // alone.
  const seen = isLevel ? commonPart(room, pageBox) : room
  if (seen.width <= 0 || seen.height <= 0) return 'unseen'
  // Source pixels for each unit of the page: 1000 pixels shown 200 wide give 5, so the part that
  // is kept loses no detail.
  const [across, down] = [source.width / width, source.height / height]
  const { canvas, context } = emptyCanvas(seen.width * across, seen.height * down)
  context.translate((whole.x - seen.x) * across, (whole.y - seen.y) * down)
  drawUpright(context, source, place)
  // An element turns about its own middle, which a cut moves away from the picture's. The middle
  // of the visible part is therefore turned onto the page, and the box is laid around it.
  const centre = applyMatrix(turnAround(middle, isLevel ? 0 : angle), {
    x: seen.x + seen.width / 2,
    y: seen.y + seen.height / 2,
  })
  return {
    file: await fileOfCanvas(canvas, name),
    element: {
      id: crypto.randomUUID(),
      type: 'image',
      name,
      x: round(centre.x - seen.width / 2),
      y: round(centre.y - seen.height / 2),
      width: round(seen.width),
      height: round(seen.height),
      objectFit: 'fill',
      ...(!isLevel && { rotation: round(angle) }),
      ...(cut && !isBoxCut && { clipPath: { d: pathWithin(cut, seen), rule: cut.fillRule } }),
      ...(cover < 1 && { opacity: cover }),
      ...(blend && { blendMode: blend as CanvasElement['blendMode'] }),
    },
  }
}

/** Clockwise, in degrees. */
function turnAround({ x, y }: Point, degrees: number): Matrix {
  const turn = (degrees * Math.PI) / 180
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)]
  // The last two numbers keep the given point where it is: 90 degrees about (10, 0) give e = 10
  // and f = -10, which leads (10, 0) to itself.
  return { a: cos, b: sin, c: -sin, d: cos, e: x - cos * x + sin * y, f: y - sin * x - cos * y }
}
