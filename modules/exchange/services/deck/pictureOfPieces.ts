/*
 * Paints neighbouring shapes and pictures into one image, cut to the part of the slide they cover.
 * The pieces are replayed in order, with their groups, onto an SVG surface as large as the slide;
 * that SVG is then drawn on a canvas and given back as a data address with its box. The ground is
 * painted first but changes neither box nor sharpness. The result is undefined if nothing of the
 * pieces lies on the slide.
 */
import { openImage } from '~/modules/exchange/services/drawn/openImage'
import type { Surface } from '~/modules/exchange/services/drawn/surface'
import { createSvgSurface } from '~/modules/exchange/services/drawn/svgSurface'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { boundsOfAll, common, type Drawing, matrixOf } from './slidePieces'

/** Pixels for one of the design, and no more than these along the longer side. */
const sharpness = 2
const longestSide = 4096

/** Draws them again, each group around several of them once. */
async function replay(pieces: Drawing[], surface: Surface, depth = 0): Promise<void> {
  for (let at = 0; at < pieces.length;) {
    const piece = pieces[at]
    if (!piece) return
    const around = piece.around[depth]
    if (!around) {
      if (piece.kind === 'shape') surface.shape(piece.shape)
      else await surface.picture(piece.file, piece.box, piece.matrix)
      at++
      continue
    }
    // Groups are compared as objects, so only neighbours with the very same group are drawn in it
    // together, and the order of painting holds. If the first three of five share it, next is 3
    // and the loop goes on there; -1 means that all the rest belong to it.
    const next = pieces.findIndex((other, index) => index > at && other.around[depth] !== around)
    const members = pieces.slice(at, next < 0 ? undefined : next)
    await surface.group(around, () => replay(members, surface, depth + 1))
    at += members.length
  }
}

const isOpaque = ({ data }: ImageData) => {
  for (let at = 3; at < data.length; at += 4) if (data[at] !== 255) return false
  return true
}

/** No more pixels than the picture has, where there is only one. */
async function sharpnessOf([first, ...others]: Drawing[]): Promise<number> {
  if (first?.kind !== 'picture' || others.length > 0 || first.file.type.includes('svg')) return sharpness
  const { naturalWidth } = await openImage(first.file)
  const { a, b } = matrixOf(first, first.matrix)
  // A picture 300 pixels wide, shown 200 wide, gets 1.5; the result stays between 0.5 and 2.
  return Math.min(sharpness, Math.max(0.5, naturalWidth / (first.box.width * Math.hypot(a, b))))
}

/** Neighbours that a presentation can't have, as one picture of them, with what they lie on. */
export async function pictureOfPieces(
  pieces: Drawing[],
  slide: Box,
  ground: Drawing[] = [],
): Promise<{ address: string; box: Box } | undefined> {
  const all = boundsOfAll(pieces)
  const box = all && common(all, slide)
  if (!box) return undefined
  const nothing = {
    runsOf: async () => [],
    slantOf: () => 0,
    outlineOf: () => undefined,
    emojiPicture: async () => undefined,
  }
  const { surface, write } = createSvgSurface(slide.width, slide.height, nothing)
  await replay([...ground, ...pieces], surface)
  const image = await openImage(new Blob([write()], { type: 'image/svg+xml' }))
  // A box 3000 wide at sharpness 2 would need 6000 pixels, so the scale drops to 4096 / 3000,
  // about 1.37.
  const scale = Math.min(await sharpnessOf(pieces), longestSide / Math.max(box.width, box.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(box.width * scale))
  canvas.height = Math.max(1, Math.round(box.height * scale))
  const context = canvas.getContext('2d')
  if (!context) return undefined
  // Taken anew from the rounded canvas size, so the box fills the canvas to its edges.
  const [across, down] = [canvas.width / box.width, canvas.height / box.height]
  context.drawImage(image, -box.x * across, -box.y * down, slide.width * across, slide.height * down)
  // JPEG can't hold transparency, so a single pixel that isn't opaque asks for PNG.
  const isPhoto = isOpaque(context.getImageData(0, 0, canvas.width, canvas.height))
  return { address: canvas.toDataURL(isPhoto ? 'image/jpeg' : 'image/png', 0.92), box }
}
