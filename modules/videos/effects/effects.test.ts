/*
 * Checks the arithmetic of keys, effects, focal points and fitting on tiny pictures written out by
 * hand, without a real canvas. `pixels` builds the RGBA data and `contextOf` hands it to effects
 * that change it in place, so a test reads its result from the array it passed in. Many expected
 * numbers follow from exact formulas and usual values, so changing either shows here.
 */
import { expect, it } from 'vitest'
import { chromaKeyPixels } from './chromaKey'
import { fitted, objectPosition } from './clipLayer'
import { applyEffectIntensities, effectiveIntensity } from './effects'
import { clearBackground, focalPointOf } from './focalPoint'
import { filterPixels } from './filterPixels'
import { applyGlitch, applyGrain, applyPixelate, applySharpen } from './pixelEffects'
import type { RenderContext } from './renderCanvas'

/**
 * Channels left out are 0 and alpha is 255, so `[10]` is an opaque, very dark red.
 */
const pixels = (...colors: number[][]) =>
  Uint8ClampedArray.from(colors.flatMap(([r = 0, g = 0, b = 0, a = 255]) => [r, g, b, a]))

/** A context over plain pixels, for effects that read and write them. */
function contextOf(data: Uint8ClampedArray, width: number): RenderContext {
  // The whole image comes back whatever region is asked for, and putting it back does nothing:
  // results show only because effects write into this same array.
  const image = { data, width, height: data.length / 4 / width }
  return { getImageData: () => image, putImageData: () => undefined } as unknown as RenderContext
}

it('makes the colour of a key clear, softly at its edge and without its shine', () => {
  // The key is clear below 0.4 × 441.67 ≈ 176.7 and whole from 1.1 times that, about 194.3. Red
  // 180 lies 3.3 into an edge 17.7 wide, which gives alpha 48.
  const key = { keyColor: { r: 0, g: 0, b: 0 }, similarity: 0.4, smoothness: 0.1, spillSuppression: 0 }
  const keyed = chromaKeyPixels(pixels([170, 0, 0], [180, 0, 0], [250, 0, 0]), key)
  expect([keyed[3], keyed[7], keyed[11]]).toEqual([0, 48, 255])
  // Green 255 is far outside this smaller key, so it stays opaque and only its excess of green
  // goes.
  const far = { ...key, similarity: 0.1, spillSuppression: 1 }
  expect([...chromaKeyPixels(pixels([0, 255, 0]), far)]).toEqual([0, 0, 0, 255])
})

it('pulses, comes and goes', () => {
  const effect = { enabled: true, intensity: 80 }
  const at = (animationMode: 'pulse' | 'fade-in' | 'fade-out', progress: number, time: number) =>
    effectiveIntensity({ ...effect, animationMode }, progress, time)
  // Half a second is half a pulse, where the cosine brings 80 down to 0. A quarter of the clip
  // gives 20 coming and 60 going.
  expect([at('pulse', 0, 0), at('pulse', 0, 500), at('fade-in', 0.25, 0), at('fade-out', 0.25, 0)]).toEqual([
    80, 0, 20, 60,
  ])
})

it('leaves the edge as it is when it sharpens, and draws the same grain at the same time', () => {
  // In a picture one pixel high, each pixel lies on an edge.
  const row = pixels([10], [200], [90])
  applySharpen(contextOf(row, 3), 100, { x: 0, y: 0, width: 3, height: 1 })
  expect([...row]).toEqual([...pixels([10], [200], [90])])
  const grained = (time: number, size: number) => {
    const data = pixels(...Array.from({ length: 64 }, () => [120, 120, 120]))
    applyGrain(contextOf(data, 8), 60, size, { x: 0, y: 0, width: 8, height: 8 }, time)
    return [...data]
  }
  // Grain has to hold still between 130 and 190 ms and be another by 230 ms.
  expect(grained(130, 10)).toEqual(grained(190, 10))
  expect(grained(130, 10)).not.toEqual(grained(230, 10))
  expect(new Set(grained(0, 100).filter((_, index) => index % 4 === 0)).size).toBeLessThanOrEqual(4)
})

it('washes and darkens where it glitches, and needs a block to pixelate', () => {
  const data = pixels(...Array.from({ length: 16 }, () => [100, 100, 100]))
  applyGlitch(contextOf(data, 4), 100, 40, { x: 0, y: 0, width: 4, height: 4 }, 0)
  // Full intensity goes halfway to white: 177.5 rounds to 178, and the darkened pixels have three
  // quarters of it, 134.
  const washed = Math.round(100 + 155 / 2)
  expect(new Set(data.filter((_, index) => index % 4 === 0))).toEqual(new Set([washed, Math.round(washed * 0.75)]))
  // It would throw on this context if it drew.
  applyPixelate(contextOf(data, 4), 100, 1, { x: 0, y: 0, width: 4, height: 4 })
})

it('finds what stands out, and nothing in an empty picture', () => {
  const [white, red] = [
    [255, 255, 255],
    [220, 20, 20],
  ]
  const picture = pixels(...Array.from({ length: 100 }, (_, index) => (index % 10 >= 8 ? red : white)))
  // Columns 8 and 9 are red, so their mean 8.5 of 10 gives 85; rows 0 to 9 have the mean 4.5,
  // hence 45.
  expect(focalPointOf(picture, 10, 10)).toEqual({ x: 85, y: 45 })
  const onGreen = pixels(
    ...Array.from({ length: 100 }, (_, index) => (index === 57 || index === 67 ? [60, 60, 60] : [20, 200, 20])),
  )
  clearBackground(onGreen, 10, 10)
  expect([...onGreen].filter((value, at) => at % 4 === 3 && value === 255)).toHaveLength(2)
  expect(focalPointOf(pixels(...Array.from({ length: 100 }, () => white)), 10, 10)).toBeUndefined()
})

it('keeps the subject of a wide picture in a tall film', () => {
  const [picture, box] = [
    { width: 1600, height: 900 },
    { width: 900, height: 1600 },
  ]
  // The picture is scaled by 1600 / 900, so a strip 506.25 wide is seen, and centred on 75% of
  // 1600 it starts at 946.875.
  const { from } = fitted(picture, box, 'cover', { x: 75, y: 50 })
  expect(from.x + from.width / 2).toBeCloseTo(1200)
  expect(fitted(picture, box, 'cover', { x: 100, y: 0 }).from.x).toBeCloseTo(1600 - from.width)
  // The full height is seen, so nothing is left to shift and the vertical share falls back to 50%.
  expect(objectPosition(picture, box, { x: 100, y: 0 })).toBe('100% 50%')
  expect(fitted(picture, box, 'contain').height).toBeCloseTo(506.25)
})

it('filters pixels as a style does', () => {
  const data = pixels([100, 50, 200])
  filterPixels(data, 1, 1, 'brightness(150%) grayscale(100%)')
  // Brightness comes first and stops at 255: 100, 50 and 200 become 150, 75 and 255, and their
  // grey is about 104.
  const grey = Math.round(0.2126 * 150 + 0.7152 * 75 + 0.0722 * 255)
  for (const value of data.slice(0, 3)) expect(Math.abs(value - grey)).toBeLessThan(3)
})

it('makes looks stronger, never weaker', () => {
  const strong = { vignette: { enabled: false, intensity: 90, softness: 10 } }
  // The vignette keeps its 90 against the wanted 40 but is switched on; the missing blur takes its
  // radius from the usual values.
  const next = applyEffectIntensities(strong, { vignetteIntensity: 40, blurIntensity: 30 }, 1)
  expect(next).toMatchObject({
    vignette: { enabled: true, intensity: 90, softness: 10 },
    blur: { intensity: 30, radius: 5 },
  })
  expect(applyEffectIntensities(undefined, undefined, 1)).toBeUndefined()
})
