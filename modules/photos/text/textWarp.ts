import { newCanvas } from '~/modules/photos/compositor/ScratchPool'
import type { TextWarp, WarpType } from '~/modules/photos/model/photoLayer'
import type { Point } from '~/shared/drawing/vectors/geometry'

/** Finds what is seen at a place: both run from -1 to 1 across the box of the text. `ratio` is its width for a height of 1. */
type Bend = (x: number, y: number, bend: number, ratio: number) => [x: number, y: number]

/** What is highest in the middle and flat at both sides, also beyond them. */
const hill = (x: number) => Math.max(0, 1 - x * x)
const between = (y: number, top: number, bottom: number) => ((y - top) / Math.max(0.05, bottom - top)) * 2 - 1

/** Along a circle: upwards, or downwards with a bend below 0. */
const alongArc: Bend = (x, y, bend, ratio) => {
  const angle = Math.abs(bend) * Math.PI
  const radius = (2 * ratio) / angle
  // The arc lies in the middle of its height, and the middle of its circle below it.
  const height = radius * (1 - Math.cos(angle / 2))
  const [across, down] = [x * ratio, radius - height / 2 - Math.sign(bend) * y]
  return [(Math.atan2(across, down) * radius) / ratio, Math.sign(bend) * (radius - Math.hypot(across, down))]
}

/** Larger in the middle, as through a drop of water. */
const throughLens: Bend = (x, y, bend) => {
  const away = Math.min(1, (x * x + y * y) / 2)
  const factor = 1 - bend * 0.5 * (1 - away)
  return [x * factor, y * factor]
}

const bends: Record<WarpType, Bend> = {
  arc: alongArc,
  'arc-lower': (x, y, bend) => [x, between(y, -1, 1 + bend * hill(x))],
  'arc-upper': (x, y, bend) => [x, between(y, -1 - bend * hill(x), 1)],
  bulge: (x, y, bend) => [x, between(y, -1 - bend * hill(x), 1 + bend * hill(x))],
  // A shell opens to one side, and its edge there is round.
  'shell-lower': (x, y, bend) => [x / (1 + (bend * (y + 1)) / 4), between(y, -1, 1 + bend * hill(x) * 0.8)],
  'shell-upper': (x, y, bend) => [x / (1 + (bend * (1 - y)) / 4), between(y, -1 - bend * hill(x) * 0.8, 1)],
  flag: (x, y, bend) => [x, y - bend * Math.sin(Math.PI * x)],
  // Up and down twice, where a flag does it once.
  wave: (x, y, bend) => [x, y - bend * 0.7 * Math.sin(2 * Math.PI * x)],
  fish: (x, y, bend) => [x, y / Math.max(0.1, 1 + bend * 0.8 * Math.cos((Math.PI * 3 * (x + 1 / 3)) / 2))],
  rise: (x, y, bend) => [x, y + bend * Math.sin((Math.PI * Math.max(-1, Math.min(1, x))) / 2)],
  fisheye: throughLens,
  inflate: (x, y, bend) => [x / (1 + bend * 0.25 * hill(y)), y / Math.max(0.1, 1 + bend * 0.7 * hill(x))],
  squeeze: (x, y, bend) => [x / Math.max(0.1, 1 - bend * 0.4 * hill(y)), y / Math.max(0.1, 1 + bend * 0.5 * hill(x))],
  twist: (x, y, bend) => {
    const reach = Math.hypot(x, y) / Math.SQRT2
    const turn = bend * (Math.PI / 2) * Math.max(0, 1 - reach) ** 2
    return [x * Math.cos(turn) + y * Math.sin(turn), y * Math.cos(turn) - x * Math.sin(turn)]
  },
}

const isBent = (warp: TextWarp | undefined): warp is TextWarp =>
  warp?.enabled === true && warp.type in bends && (warp.bend !== 0 || warp.distortH !== 0 || warp.distortV !== 0)

function placeIn({ type, bend, distortH, distortV }: TextWarp, ratio: number) {
  return (x: number, y: number): [number, number] => {
    // Like a page that is turned away: one side is smaller than the other.
    const [wide, high] = [1 + (distortV / 100) * 0.8 * y, 1 + (distortH / 100) * 0.8 * x]
    const [across, down] = [x / Math.max(0.1, wide), y / Math.max(0.1, high)]
    return bend === 0 ? [across, down] : bends[type](across, down, bend / 100, ratio)
  }
}

const steps = 48
const reachLooked = 2.5

/** How much room a bent text takes beside, above and below its box. */
export function warpRoom(warp: TextWarp | undefined, { width, height }: { width: number; height: number }): Point {
  if (!isBent(warp)) return { x: 0, y: 0 }
  const ratio = width / Math.max(1, height)
  const find = placeIn(warp, ratio)
  // Half a circle of words is as high as a third of their length.
  const far = { x: reachLooked, y: Math.max(reachLooked, ratio + 2) }
  const most = { x: 1, y: 1 }
  for (let row = -steps; row <= steps; row++)
    for (let column = -steps; column <= steps; column++) {
      const [x, y] = [(column / steps) * far.x, (row / steps) * far.y]
      const [across, down] = find(x, y)
      if (Math.abs(across) > 1 || Math.abs(down) > 1) continue
      most.x = Math.max(most.x, Math.abs(x) + far.x / steps)
      most.y = Math.max(most.y, Math.abs(y) + far.y / steps)
    }
  return { x: Math.ceil(((most.x - 1) * width) / 2) + 2, y: Math.ceil(((most.y - 1) * height) / 2) + 2 }
}

type Mapping = (u: number, v: number) => [u: number, v: number]

/** Draws a picture anew: each pixel takes what lies where the mapping says, all in shares of the picture. */
export function resampleWarp(canvas: HTMLCanvasElement, mapping: Mapping, samples = 2): HTMLCanvasElement {
  const { width, height } = canvas
  const from = canvas.getContext('2d')?.getImageData(0, 0, width, height).data
  const made = newCanvas(width, height)
  const context = made.getContext('2d')
  if (!from || !context) return canvas
  const image = context.createImageData(width, height)
  const to = image.data
  const count = samples * samples
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      let red = 0
      let green = 0
      let blue = 0
      let opacity = 0
      for (let at = 0; at < count; at++) {
        const [i, j] = [at % samples, Math.floor(at / samples)]
        const [u, v] = mapping((x + (i + 0.5) / samples) / width, (y + (j + 0.5) / samples) / height)
        const column = Math.max(0, Math.min(width - 1, Math.round(u * width - 0.5)))
        const row = Math.max(0, Math.min(height - 1, Math.round(v * height - 0.5)))
        const place = (row * width + column) * 4
        const weight = from[place + 3] ?? 0
        // Clear pixels give no colour to others.
        red += (from[place] ?? 0) * weight
        green += (from[place + 1] ?? 0) * weight
        blue += (from[place + 2] ?? 0) * weight
        opacity += weight
      }
      if (opacity === 0) continue
      const place = (y * width + x) * 4
      to[place] = Math.round(red / opacity)
      to[place + 1] = Math.round(green / opacity)
      to[place + 2] = Math.round(blue / opacity)
      to[place + 3] = Math.round(opacity / count)
    }
  context.putImageData(image, 0, 0)
  return made
}

const manyPixels = 800 * 800

/** Bends a text that has been drawn flat, with room around its box. */
export function applyTextWarp(
  canvas: HTMLCanvasElement,
  warp: TextWarp | undefined,
  room: Point = { x: 0, y: 0 },
): HTMLCanvasElement {
  const { width, height } = canvas
  if (!isBent(warp) || width < 2 || height < 2) return canvas
  const [wide, high] = [width - 2 * room.x, height - 2 * room.y]
  const find = placeIn(warp, wide / Math.max(1, high))
  const mapping: Mapping = (u, v) => {
    const [x, y] = find(((u - 0.5) * width * 2) / wide, ((v - 0.5) * height * 2) / high)
    return [0.5 + (x * wide) / 2 / width, 0.5 + (y * high) / 2 / height]
  }
  return resampleWarp(canvas, mapping, width * height > manyPixels ? 1 : 2)
}
