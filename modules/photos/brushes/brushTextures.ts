import { text } from '~/packages/core/text'
import { seededRandom } from '~/packages/core/seededRandom'

/** A grey picture with equal sides that can be repeated. */
export type BrushTexturePattern = { size: number; data: Uint8Array }

const size = 64

type Grey = (x: number, y: number, random: () => number) => number

const wave = (value: number, times: number) => Math.sin((value / size) * 2 * Math.PI * times)

/** Values of 0 to 1 that go on at the opposite side. */
const greys: Record<string, Grey> = {
  paper: (x, y, random) =>
    0.72 + 0.1 * wave(x + 3 * wave(y, 2), 5) + 0.1 * wave(y + 3 * wave(x, 3), 4) - 0.3 * random(),
  canvas: (x, y) => {
    const isOver = (Math.floor(x / 4) + Math.floor(y / 4)) % 2 === 0
    return 0.35 + 0.6 * Math.sin((((isOver ? x : y) % 4) + 0.5) * (Math.PI / 4))
  },
  chalk: (x, y, random) => (random() < 0.4 + 0.2 * wave(x + y, 2) ? 0.1 : 0.95),
  linen: (x, y, random) => 0.55 + 0.25 * wave(x, 16) * (0.7 + 0.3 * random()) + 0.2 * wave(y, 16),
  speckles: (_x, _y, random) => (random() < 0.12 ? 0 : 1),
  clay: (x, y, random) => 0.6 + 0.25 * wave(x + 6 * wave(y, 1), 2) * wave(y + 6 * wave(x, 1), 3) + 0.15 * random(),
}

export const brushTextures = [
  { name: 'paper', label: text('photos:texture.paper', 'Paper') },
  { name: 'canvas', label: text('photos:texture.canvas', 'Canvas') },
  { name: 'chalk', label: text('photos:texture.chalk', 'Chalk') },
  { name: 'linen', label: text('photos:texture.linen', 'Linen') },
  { name: 'speckles', label: text('photos:texture.speckles', 'Speckles') },
  { name: 'clay', label: text('photos:texture.clay', 'Clay') },
]

const drawn = new Map<string, BrushTexturePattern>()

export function getBrushTexturePattern(name: string): BrushTexturePattern {
  const known = drawn.get(name)
  if (known) return known
  const grey = greys[name] ?? (() => 1)
  const random = seededRandom(name.length * 7919)
  const data = Uint8Array.from({ length: size * size }, (_, at) =>
    Math.round(255 * Math.min(1, Math.max(0, grey(at % size, Math.floor(at / size), random)))),
  )
  const pattern = { size, data }
  drawn.set(name, pattern)
  return pattern
}
