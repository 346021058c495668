import { noise } from './effects'
import { clearedCanvas, type RenderCanvas, type RenderContext } from './renderCanvas'
import { blurPixels, hasFilters } from './filterPixels'

export type Region = { x: number; y: number; width: number; height: number }

const within = (value: number, least: number, most: number) => (value < least ? least : value > most ? most : value)
const round = (value: number) => Math.floor(value + 0.5)

export const snapped = ({ x, y, width, height }: Region): Region => ({
  x: Math.max(0, Math.floor(x)),
  y: Math.max(0, Math.floor(y)),
  width: Math.max(1, Math.floor(width)),
  height: Math.max(1, Math.floor(height)),
})

/** Lets a function change the pixels of a region. */
function onPixels(
  context: RenderContext,
  region: Region,
  change: (pixels: Uint8ClampedArray, width: number, height: number) => void,
): void {
  const { x, y, width, height } = snapped(region)
  const image = context.getImageData(x, y, width, height)
  change(image.data, width, height)
  context.putImageData(image, x, y)
}

export function applySharpen(context: RenderContext, intensity: number, region: Region): void {
  if (intensity <= 0) return
  const side = intensity / 100
  onPixels(context, region, (pixels, width, height) => {
    const before = pixels.slice()
    const line = width * 4
    for (let y = 1; y < height - 1; y++)
      for (let x = 1; x < width - 1; x++) {
        const at = y * line + x * 4
        for (let color = at; color < at + 3; color++) {
          const around = before[color - 4]! + before[color + 4]! + before[color - line]! + before[color + line]!
          pixels[color] = before[color]! * (1 + 4 * side) - around * side
        }
      }
  })
}

/** Film grain hides in the lights and in the darks. */
const grained = (value: number, grain: number) =>
  value < 128 ? (2 * value * grain) / 255 : 255 - (2 * (255 - value) * (255 - grain)) / 255

export function applyGrain(
  context: RenderContext,
  intensity: number,
  size: number,
  region: Region,
  time: number,
): void {
  if (intensity <= 0) return
  const block = Math.max(1, Math.floor(size / 25))
  const seed = Math.floor(time / 100)
  const part = intensity / 100
  onPixels(context, region, (pixels, width, height) => {
    for (let row = 0; row < height; row += block)
      for (let column = 0; column < width; column += block) {
        const grain = noise(seed + row * 1000 + column) * 255
        const [bottom, end] = [Math.min(height, row + block), Math.min(width, column + block)]
        for (let y = row; y < bottom; y++)
          for (let at = (y * width + column) * 4; at < (y * width + end) * 4; at += 4)
            for (let color = at; color < at + 3; color++) {
              const value = pixels[color]!
              pixels[color] = round(value * (1 - part) + grained(value, grain) * part)
            }
      }
  })
}

let scratch: RenderCanvas | undefined

/** A copy of a region, on a canvas that is used again and again. */
function copied(context: RenderContext, { x, y, width, height }: Region, wide = width, high = height): RenderCanvas {
  scratch = clearedCanvas(scratch, wide, high)
  scratch.ctx.drawImage(context.canvas, x, y, width, height, 0, 0, wide, high)
  return scratch
}

function clipped(context: RenderContext, { x, y, width, height }: Region, draw: () => void): void {
  context.save()
  context.beginPath()
  context.rect(x, y, width, height)
  context.clip()
  draw()
  context.restore()
}

export function applyBlur(context: RenderContext, intensity: number, radius: number, region: Region): void {
  const reach = (radius * intensity) / 100
  if (intensity <= 0 || reach < 0.5) return
  const area = snapped(region)
  if (!hasFilters(context)) {
    onPixels(context, region, (pixels, width, height) => blurPixels(pixels, width, height, reach))
    return
  }
  const copy = copied(context, area)
  clipped(context, area, () => {
    context.filter = `blur(${reach}px)`
    context.drawImage(copy.canvas, area.x, area.y)
    context.filter = 'none'
  })
}

/** Takes red from one side and blue from the other. */
function shiftColors(pixels: Uint8ClampedArray, width: number, height: number, by: number): void {
  const before = pixels.slice()
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const at = (y * width + x) * 4
      pixels[at] = before[(y * width + within(x + by, 0, width - 1)) * 4]!
      pixels[at + 2] = before[(y * width + within(x - by, 0, width - 1)) * 4 + 2]!
    }
}

export function applyChromaticAberration(
  context: RenderContext,
  intensity: number,
  offset: number,
  region: Region,
): void {
  const shift = round((offset * intensity) / 100)
  if (intensity <= 0 || shift < 1) return
  onPixels(context, region, (pixels, width, height) => shiftColors(pixels, width, height, shift))
}

type Tape = { scanlines: number; noise: number; colorShift: number }

/** An old tape: colours beside their outlines, dark lines, and lines that flicker. */
export function applyVhs(context: RenderContext, intensity: number, tape: Tape, region: Region, time: number): void {
  if (intensity <= 0) return
  const part = intensity / 100
  const seed = Math.floor(time / 60)
  onPixels(context, region, (pixels, width, height) => {
    const shift = round(tape.colorShift * part)
    if (shift >= 1) shiftColors(pixels, width, height, shift)
    for (let y = 0; y < height; y++) {
      const dark = 1 - (y % 4 < 2 ? (tape.scanlines / 100) * part * 0.35 : 0)
      const flicker = (noise(seed * 7919 + (y >> 1)) - 0.5) * tape.noise * part
      for (let at = y * width * 4; at < (y + 1) * width * 4; at += 4)
        for (let color = at; color < at + 3; color++) pixels[color] = pixels[color]! * dark + flicker
    }
  })
}

export function applyPixelate(context: RenderContext, intensity: number, blockSize: number, region: Region): void {
  if (intensity <= 0 || blockSize < 2) return
  const block = Math.max(2, round((blockSize * intensity) / 100))
  const area = snapped(region)
  const [wide, high] = [Math.max(1, Math.ceil(area.width / block)), Math.max(1, Math.ceil(area.height / block))]
  const small = copied(context, area, wide, high)
  clipped(context, area, () => {
    context.imageSmoothingEnabled = false
    context.drawImage(small.canvas, 0, 0, wide, high, area.x, area.y, area.width, area.height)
    context.imageSmoothingEnabled = true
  })
}

/** Whether a glitch shows at this moment: in so many of a hundred moments. */
export const isGlitching = (frequency: number, time: number): boolean =>
  noise(Math.floor(time / 150) + 101) * 100 < frequency

export function applyGlitch(
  context: RenderContext,
  intensity: number,
  rgbShift: number,
  region: Region,
  time: number,
): void {
  if (intensity <= 0) return
  const seed = Math.floor(time / 50)
  const moved = (noise(seed) - 0.5) * rgbShift * 2
  const band = Math.abs(Math.floor((noise(seed + 1) - 0.5) * 5)) % 4
  const shift = Math.max(1, round(Math.abs(moved))) * (moved >= 0 ? 1 : -1)
  const [wash, dark] = [intensity / 200, 1 - intensity / 400]
  onPixels(context, region, (pixels, width, height) => {
    shiftColors(pixels, width, height, shift)
    for (let y = 0; y < height; y++) {
      const isDark = (y + band) % 4 >= 2
      for (let at = y * width * 4; at < (y + 1) * width * 4; at += 4)
        for (let color = at; color < at + 3; color++) {
          const value = round(pixels[color]! + (255 - pixels[color]!) * wash)
          pixels[color] = isDark ? round(value * dark) : value
        }
    }
  })
}
