import type { PixelSource } from './photoSelection'

export type Lab = [lightness: number, greenToRed: number, blueToYellow: number]

const linear = Float64Array.from({ length: 256 }, (_, value) => {
  const share = value / 255
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
})

/** Colours as they are seen in daylight. */
export function rgbToLab(r: number, g: number, b: number): Lab {
  const [red, green, blue] = [linear[r] ?? 0, linear[g] ?? 0, linear[b] ?? 0]
  const curve = (value: number) => (value > 216 / 24_389 ? Math.cbrt(value) : (value * 24_389) / 27 / 116 + 16 / 116)
  const x = curve((0.4124564 * red + 0.3575761 * green + 0.1804375 * blue) / 0.95047)
  const y = curve(0.2126729 * red + 0.7151522 * green + 0.072175 * blue)
  const z = curve((0.0193339 * red + 0.119192 * green + 0.9503041 * blue) / 1.08883)
  return [116 * y - 16, 500 * (x - y), 200 * (y - z)]
}

const toRadians = Math.PI / 180
const cosine = (degrees: number) => Math.cos(degrees * toRadians)
const weigh = (chroma: number) => Math.sqrt(chroma ** 7 / (chroma ** 7 + 6_103_515_625))

/** How different two colours look (CIEDE2000). */
export function colorDifferenceDE2000(L1: number, a1: number, b1: number, L2: number, a2: number, b2: number): number {
  const stretch = 1 + 0.5 * (1 - weigh((Math.hypot(a1, b1) + Math.hypot(a2, b2)) / 2))
  const [reds1, reds2] = [a1 * stretch, a2 * stretch]
  const [chroma1, chroma2] = [Math.hypot(reds1, b1), Math.hypot(reds2, b2)]
  const hueOf = (reds: number, b: number) => (reds === 0 && b === 0 ? 0 : (Math.atan2(b, reds) / toRadians + 360) % 360)
  const [hue1, hue2] = [hueOf(reds1, b1), hueOf(reds2, b2)]
  const isGrey = chroma1 * chroma2 === 0
  const apart = hue2 - hue1
  const turn = isGrey ? 0 : apart > 180 ? apart - 360 : apart < -180 ? apart + 360 : apart
  const sum = hue1 + hue2
  const hue = isGrey ? sum : Math.abs(apart) <= 180 ? sum / 2 : (sum + (sum < 360 ? 360 : -360)) / 2
  const [lightness, chroma] = [(L1 + L2) / 2, (chroma1 + chroma2) / 2]
  const tilt =
    1 - 0.17 * cosine(hue - 30) + 0.24 * cosine(2 * hue) + 0.32 * cosine(3 * hue + 6) - 0.2 * cosine(4 * hue - 63)
  const fromMiddle = (lightness - 50) ** 2
  const light = (L2 - L1) / (1 + (0.015 * fromMiddle) / Math.sqrt(20 + fromMiddle))
  const strong = (chroma2 - chroma1) / (1 + 0.045 * chroma)
  const turned = (2 * Math.sqrt(chroma1 * chroma2) * Math.sin((turn / 2) * toRadians)) / (1 + 0.015 * chroma * tilt)
  const blues = -2 * weigh(chroma) * Math.sin(60 * toRadians * Math.exp(-(((hue - 275) / 25) ** 2)))
  return Math.sqrt(Math.max(0, light * light + strong * strong + turned * turned + blues * strong * turned))
}

const kernel = [
  [1, 4, 7, 4, 1],
  [4, 16, 26, 16, 4],
  [7, 26, 41, 26, 7],
]

/** The colour around a point, that of its middle most. */
export function sampleLabGaussian(source: PixelSource, x: number, y: number): Lab {
  const sum: Lab = [0, 0, 0]
  let total = 0
  for (let down = -2; down <= 2; down++)
    for (let aside = -2; aside <= 2; aside++) {
      const [column, row] = [x + aside, y + down]
      if (column < 0 || row < 0 || column >= source.width || row >= source.height) continue
      const [r, g, b, opacity] = source.getPixel(column, row)
      if (opacity < 2) continue
      const weight = ((kernel[2 - Math.abs(down)]?.[aside + 2] ?? 0) * opacity) / 255
      const lab = rgbToLab(r, g, b)
      for (const part of [0, 1, 2] as const) sum[part] += lab[part] * weight
      total += weight
    }
  if (total > 0) return [sum[0] / total, sum[1] / total, sum[2] / total]
  const [r, g, b] = source.getPixel(x, y)
  return rgbToLab(r, g, b)
}
