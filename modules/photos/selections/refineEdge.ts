import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { blurCoverage } from './cleanMask'
import { type Lab, rgbToLab } from './colorDistance'
import { type Color, edgeStrengthMap, quantizeColors } from './maskRefinement'
import { maskBounds, type PhotoSelection } from './photoSelection'

export type RefineSettings = {
  /** How far around the edge colours decide what belongs to it, in pixels. */
  radius: number
  /** Wider where the edge is restless, as along hair and grass. */
  smartRadius: boolean
  smooth: number
  feather: number
  contrast: number
  /** In percent of the distance that the radius allows; below 0 inwards. */
  shiftEdge: number
}

type Size = { width: number; height: number }

const round = (value: number) => Math.floor(value + 0.5)
const clamp = (value: number) => Math.min(1, Math.max(0, value))

/** The pixels within so many steps of the edge, and of all that is half selected. */
export function edgeBandMask(mask: Uint8Array, { width, height }: Size, radius: number): Uint8Array {
  const most = Math.min(250, Math.max(1, Math.ceil(radius)))
  const steps = new Uint8Array(mask.length)
  const queue = new Uint32Array(mask.length)
  let [head, tail] = [0, 0]
  for (let y = 0, at = 0; y < height; y++)
    for (let x = 0; x < width; x++, at++) {
      const value = mask[at] ?? 0
      const isIn = value > 0
      const isSeed =
        (isIn && value < 255) ||
        (x > 0 && (mask[at - 1] ?? 0) > 0 !== isIn) ||
        (x < width - 1 && (mask[at + 1] ?? 0) > 0 !== isIn) ||
        (y > 0 && (mask[at - width] ?? 0) > 0 !== isIn) ||
        (y < height - 1 && (mask[at + width] ?? 0) > 0 !== isIn)
      if (!isSeed) continue
      steps[at] = 1
      queue[tail++] = at
    }
  while (head < tail) {
    const at = queue[head++] ?? 0
    const next = (steps[at] ?? 0) + 1
    if (next > most + 1) continue
    const [x, y] = [at % width, Math.floor(at / width)]
    for (let row = Math.max(0, y - 1); row <= Math.min(height - 1, y + 1); row++)
      for (let column = Math.max(0, x - 1); column <= Math.min(width - 1, x + 1); column++) {
        const beside = row * width + column
        if (steps[beside]) continue
        steps[beside] = next
        queue[tail++] = beside
      }
  }
  for (let at = 0; at < steps.length; at++) if (steps[at]) steps[at] = 1
  return steps
}

/** How restless the picture is around a pixel, from 0 to 1. */
export function localEdgeContrast(edges: Uint8Array, { width, height }: Size, at: number): number {
  const [x, y] = [at % width, Math.floor(at / width)]
  let [sum, squares, count, largest] = [0, 0, 0, 0]
  for (let row = Math.max(0, y - 3); row <= Math.min(height - 1, y + 3); row++)
    for (let column = Math.max(0, x - 3); column <= Math.min(width - 1, x + 3); column++) {
      const edge = edges[row * width + column] ?? 0
      sum += edge
      squares += edge * edge
      count++
      largest = Math.max(largest, edge)
    }
  if (largest < 8) return 0
  const variance = Math.max(0, squares / count - (sum / count) ** 2)
  return Math.min(1, (Math.sqrt(variance) / 64) * (largest / 255))
}

const distance = ([L, a, b]: Lab, [otherL, otherA, otherB]: Lab) => Math.hypot(L - otherL, a - otherA, b - otherB)

/** Photos are never quite even: what looks nearly like one side belongs to it. */
const grain = 0.12
/** Colours nearer than this can't be told apart. */
const alike = 9

type Side = { lab: Lab; share: number }[]

/** The colours away from the edge: those of what is selected, and those of the old ground. */
function sidesOf(mask: Uint8Array, { data }: PixelBuffer, band: Uint8Array): { inside: Side; outside: Side } {
  const samples: [Color[], Color[]] = [[], []]
  let count = 0
  for (let at = 0; at < mask.length; at++) if (!band[at] && (data[at * 4 + 3] ?? 0) > 128) count++
  const step = Math.max(1, Math.floor(count / 4000))
  for (let at = 0, seen = 0; at < mask.length; at++) {
    if (band[at] || (data[at * 4 + 3] ?? 0) <= 128 || seen++ % step) continue
    const value = mask[at] ?? 0
    if (value > 55 && value < 200) continue
    samples[value >= 200 ? 0 : 1].push([data[at * 4] ?? 0, data[at * 4 + 1] ?? 0, data[at * 4 + 2] ?? 0])
  }
  const [inside, outside] = samples.map((colors): Side => {
    if (colors.length < 4) return []
    return quantizeColors(colors, 12).map(({ color, count: members }) => ({
      lab: rgbToLab(...color),
      share: members / colors.length,
    }))
  })
  // The old ground also shows through what was selected roughly, and hair goes on beyond it: a colour is that of the side which has more of it.
  const ownOf = (side: Side = [], other: Side = []): Side =>
    side.filter(
      ({ lab, share }) => share > 0.4 || !other.some((one) => distance(lab, one.lab) < alike && one.share > share),
    )
  return { inside: ownOf(inside, outside), outside: ownOf(outside, inside) }
}

function nearest(own: Lab, side: Side): { lab: Lab; apart: number } {
  let best = own
  let least = Infinity
  for (const { lab } of side) {
    const apart = (own[0] - lab[0]) ** 2 + (own[1] - lab[1]) ** 2 + (own[2] - lab[2]) ** 2
    if (apart >= least) continue
    best = lab
    least = apart
  }
  return { lab: best, apart: Math.sqrt(least) }
}

/** Below this local contrast nothing is restless. */
const calm = 0.08
const cell = 8

/** With all that is as restless as the edge and hangs together with it: between blades of grass the old ground shows, too. */
function withRestless(band: Uint8Array, edges: Uint8Array, { width, height }: Size, farthest: number): Uint8Array {
  const [columns, rows] = [Math.ceil(width / cell), Math.ceil(height / cell)]
  const counts = new Uint8Array(columns * rows)
  const steps = new Uint8Array(columns * rows)
  for (let at = 0; at < band.length; at++) {
    const into = Math.floor(at / width / cell) * columns + Math.floor((at % width) / cell)
    if ((edges[at] ?? 0) > 24) counts[into] = (counts[into] ?? 0) + 1
    if (band[at]) steps[into] = 1
  }
  const queue = [...steps.keys()].filter((at) => steps[at])
  for (const at of queue) {
    const next = (steps[at] ?? 0) + 1
    if (next > Math.min(250, farthest / cell)) continue
    for (const by of [-1, 1, -columns, columns]) {
      const beside = at + by
      const isBeyond =
        beside < 0 ||
        beside >= steps.length ||
        (Math.abs(by) === 1 && beside % columns === (by === 1 ? 0 : columns - 1))
      if (isBeyond || steps[beside] || (counts[beside] ?? 0) < cell * cell * 0.2) continue
      steps[beside] = next
      queue.push(beside)
    }
  }
  return band.map((one, at) =>
    one || steps[Math.floor(at / width / cell) * columns + Math.floor((at % width) / cell)] ? 1 : 0,
  )
}

/** Lets colours decide along the edge: each pixel is as strong as it looks like what is selected, and not like the old ground. */
export function matteEdgeBand(mask: Uint8Array, image: PixelBuffer, radius: number, isSmart = false): Uint8Array {
  if (radius <= 0) return mask.slice()
  const { width, height, data } = image
  const reach = isSmart ? Math.max(radius, Math.ceil(1.5 * radius)) : radius
  const near = edgeBandMask(mask, image, reach)
  const { inside, outside } = sidesOf(mask, image, near)
  if (inside.length === 0 || outside.length === 0) return mask.slice()
  const edges = edgeStrengthMap(image)
  const band = isSmart ? withRestless(near, edges, image, 10 * reach) : near
  const matte = new Float32Array(mask)
  for (let at = 0; at < mask.length; at++) {
    if (!band[at]) continue
    // Farther away only what is restless itself may be hair.
    if (!near[at] && localEdgeContrast(edges, image, at) < 0.03) continue
    const value = mask[at] ?? 0
    const own = rgbToLab(data[at * 4] ?? 0, data[at * 4 + 1] ?? 0, data[at * 4 + 2] ?? 0)
    const [within, beyond] = [nearest(own, inside), nearest(own, outside)]
    const isAlike = distance(within.lab, beyond.lab) < alike
    if (isSmart && value > 0 && value < 255 && (isAlike || localEdgeContrast(edges, image, at) < calm)) {
      matte[at] = value >= 128 ? 255 : 0
      continue
    }
    if (isAlike) continue
    const share = clamp((beyond.apart / (within.apart + beyond.apart) - grain) / (1 - 2 * grain))
    const edge = (edges[at] ?? 0) / 255
    // Fine blades are all edge: with a smart radius their colour alone tells.
    const kept = edge > 0.25 && !isSmart ? 0.6 * edge : 0
    matte[at] = 255 * (share * (1 - kept) + (value / 255) * kept)
  }
  return blurMask(matte, width, height, isSmart ? 0 : 1)
}

function blurMask(mask: Float32Array | Uint8Array, width: number, height: number, radius: number): Uint8Array {
  const blurred = blurCoverage(mask, width, height, radius)
  const bytes = new Uint8Array(mask.length)
  for (let at = 0; at < bytes.length; at++) bytes[at] = (blurred[at] ?? 0) + 0.5
  return bytes
}

const maskContrast = (mask: Uint8Array, contrast: number): Uint8Array =>
  mask.map((value) => Math.min(255, Math.max(0, round(127.5 + (value - 127.5) * (1 + contrast / 20)))))

/** Grows a soft mask, or shrinks it, and keeps it as soft as it is. */
function shiftMaskEdge(mask: Uint8Array, { width, height }: Size, pixels: number): Uint8Array {
  const isOut = pixels > 0
  let now = mask
  for (let step = 0; step < Math.round(Math.abs(pixels)); step++) {
    const before = now
    now = before.slice()
    // By turns straight and aslant, which keeps round things round.
    const asides =
      step % 2 ? [-width - 1, -width + 1, width - 1, width + 1, -1, 1, -width, width] : [-1, 1, -width, width]
    for (let y = 1; y < height - 1; y++)
      for (let at = y * width + 1; at < (y + 1) * width - 1; at++) {
        let value = before[at] ?? 0
        if (value === (isOut ? 255 : 0)) continue
        for (const by of asides) {
          const beside = before[at + by] ?? 0
          if (isOut ? beside > value : beside < value) value = beside
        }
        now[at] = value
      }
  }
  return now
}

const shiftOf = ({ shiftEdge, radius }: RefineSettings) => (shiftEdge / 100) * Math.max(2, radius * 0.5)

function refinePart(mask: Uint8Array, image: PixelBuffer, settings: RefineSettings): Uint8Array {
  const { radius, smartRadius, smooth, feather, contrast, shiftEdge } = settings
  const { width, height } = image
  let next = radius > 0 ? matteEdgeBand(mask, image, radius, smartRadius) : mask
  if (smooth > 0) next = blurMask(next, width, height, Math.max(1, round(smooth / 25)))
  if (feather > 0) next = blurMask(next, width, height, Math.min(6, Math.max(1, round(feather / 2))))
  if (contrast > 0) next = maskContrast(next, contrast)
  return shiftEdge === 0 ? next : shiftMaskEdge(next, image, shiftOf(settings))
}

/** A selection with another edge. Large photos are gone through part by part, and only where there is an edge. */
export function refineSelectionEdge(
  selection: PhotoSelection,
  read: (part: Box) => PixelBuffer,
  settings: RefineSettings,
): PhotoSelection {
  const { mask, width, height, bounds } = selection
  const refined = mask.slice()
  const reach = Math.ceil(1.5 * settings.radius + Math.abs(shiftOf(settings))) + 24
  const margin = reach + Math.ceil(3 * settings.radius)
  // Each part has colours of its own: most photos are gone through in one, without a seam.
  const side = Math.max(1400, 2 * margin)
  // Hair may stand out farther than the radius says.
  const around = reach + (settings.smartRadius ? Math.min(300, Math.ceil(15 * settings.radius)) : 0)
  const { x: left = 0, y: top = 0, width: wide = 0, height: high = 0 } = bounds ?? {}
  for (let row = Math.max(0, top - around); row < Math.min(height, top + high + around); row += side)
    for (let column = Math.max(0, left - around); column < Math.min(width, left + wide + around); column += side) {
      const [x, y] = [Math.max(0, column - margin), Math.max(0, row - margin)]
      const part = {
        x,
        y,
        width: Math.min(width, column + side + margin) - x,
        height: Math.min(height, row + side + margin) - y,
      }
      const own = new Uint8Array(part.width * part.height)
      for (let line = 0; line < part.height; line++) {
        const start = (y + line) * width + x
        own.set(mask.subarray(start, start + part.width), line * part.width)
      }
      if (own.every((value) => value === own[0])) continue
      const done = refinePart(own, read(part), settings)
      const right = Math.min(width, column + side)
      for (let line = row; line < Math.min(height, row + side); line++) {
        const start = (line - y) * part.width - x
        refined.set(done.subarray(start + column, start + right), line * width + column)
      }
    }
  const next = maskBounds(refined, width, height)
  return { mask: refined, width, height, bounds: next, hasSelection: next !== null, shape: { type: 'mask' } }
}
