import type { RenderContext } from './renderCanvas'

/** Some browsers can't filter what is drawn on a canvas. */
export const hasFilters = (context: RenderContext): boolean => typeof context.filter === 'string'

type Matrix = [number, number, number, number, number, number, number, number, number]

/** From grey to the full colour, as CSS has it. */
const saturation = (part: number): Matrix => [
  0.213 + 0.787 * part,
  0.715 - 0.715 * part,
  0.072 - 0.072 * part,
  0.213 - 0.213 * part,
  0.715 + 0.285 * part,
  0.072 - 0.072 * part,
  0.213 - 0.213 * part,
  0.715 - 0.715 * part,
  0.072 + 0.928 * part,
]

function turnedHue(degrees: number): Matrix {
  const [cos, sin] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)]
  return [
    0.213 + cos * 0.787 - sin * 0.213,
    0.715 - cos * 0.715 - sin * 0.715,
    0.072 - cos * 0.072 + sin * 0.928,
    0.213 - cos * 0.213 + sin * 0.143,
    0.715 + cos * 0.285 + sin * 0.14,
    0.072 - cos * 0.072 - sin * 0.283,
    0.213 - cos * 0.213 - sin * 0.787,
    0.715 - cos * 0.715 + sin * 0.715,
    0.072 + cos * 0.928 + sin * 0.072,
  ]
}

const browned = (part: number): Matrix => [
  0.393 + 0.607 * (1 - part),
  0.769 - 0.769 * (1 - part),
  0.189 - 0.189 * (1 - part),
  0.349 - 0.349 * (1 - part),
  0.686 + 0.314 * (1 - part),
  0.168 - 0.168 * (1 - part),
  0.272 - 0.272 * (1 - part),
  0.534 - 0.534 * (1 - part),
  0.131 + 0.869 * (1 - part),
]

function mixColors(pixels: Uint8ClampedArray, matrix: Matrix, offset = 0): void {
  const [a, b, c, d, e, f, g, h, i] = matrix
  for (let at = 0; at < pixels.length; at += 4) {
    const [red, green, blue] = [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!]
    pixels[at] = a * red + b * green + c * blue + offset
    pixels[at + 1] = d * red + e * green + f * blue + offset
    pixels[at + 2] = g * red + h * green + i * blue + offset
  }
}

const times = (factor: number): Matrix => [factor, 0, 0, 0, factor, 0, 0, 0, factor]

/** One line, each value the mean of those around it. What one sees through counts less. */
function blurLine(pixels: Uint8ClampedArray, first: number, step: number, count: number, reach: number): void {
  const line = new Float32Array(count * 4)
  for (let index = 0; index < count; index++) {
    const at = first + index * step
    const alpha = pixels[at + 3]!
    for (let color = 0; color < 3; color++) line[index * 4 + color] = pixels[at + color]! * alpha
    line[index * 4 + 3] = alpha
  }
  const sum = [0, 0, 0, 0]
  const add = (index: number, sign: number) => {
    if (index < 0 || index >= count) return
    for (let color = 0; color < 4; color++) sum[color] = sum[color]! + sign * line[index * 4 + color]!
  }
  for (let index = -reach; index < reach; index++) add(index, 1)
  for (let index = 0; index < count; index++) {
    add(index + reach, 1)
    const at = first + index * step
    const alpha = sum[3]!
    for (let color = 0; color < 3; color++) pixels[at + color] = alpha > 0 ? sum[color]! / alpha : 0
    pixels[at + 3] = alpha / (2 * reach + 1)
    add(index - reach, -1)
  }
}

/** Three times the mean of the neighbours looks like the blur of browsers. */
export function blurPixels(pixels: Uint8ClampedArray, width: number, height: number, radius: number): void {
  const reach = Math.max(1, Math.round(radius * 0.94))
  for (let time = 0; time < 3; time++) {
    for (let y = 0; y < height; y++) blurLine(pixels, y * width * 4, 4, width, reach)
    for (let x = 0; x < width; x++) blurLine(pixels, x * 4, width * 4, height, reach)
  }
}

/** What a CSS filter does, on pixels. */
export function filterPixels(pixels: Uint8ClampedArray, width: number, height: number, filter: string): void {
  for (const [, name = '', amount = '0'] of filter.matchAll(/([\w-]+)\(\s*(-?[\d.]+)/g)) {
    const value = Number(amount)
    const part = value / 100
    if (name === 'brightness') mixColors(pixels, times(part))
    else if (name === 'contrast') mixColors(pixels, times(part), 127.5 * (1 - part))
    else if (name === 'saturate') mixColors(pixels, saturation(part))
    else if (name === 'grayscale') mixColors(pixels, saturation(1 - part))
    else if (name === 'sepia') mixColors(pixels, browned(part))
    else if (name === 'hue-rotate') mixColors(pixels, turnedHue(value))
    else if (name === 'blur' && value >= 0.5) blurPixels(pixels, width, height, value)
  }
}
