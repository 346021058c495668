/*
 * Checks the pixel arithmetic on single pixels, first by calling the functions directly, then
 * through applyAdjustment with a config for each kind. Both ways run through one helper that
 * builds a pixel, lets a callback change it in place and returns the numbers.
 */
import { expect, it } from 'vitest'
import { type AdjustmentKind, defaultAdjustmentConfig } from '~/modules/photos/model/adjustments'
import { adjustmentNames } from '~/modules/photos/adjust/adjustmentNames'
import { applyAdjustment } from './applyAdjustment'
import { applyGreyscaleMix, applyPhotoFilter, applySelectiveColor, buildCurveTable } from './adjustPixels'

/**
 * Appends an opacity of 200, so expectations on the full result also catch a change of opacity.
 */
const changed = (pixel: number[], change: (pixels: Uint8ClampedArray) => void) => {
  const pixels = new Uint8ClampedArray([...pixel, 200])
  change(pixels)
  return [...pixels]
}

it('reads a brightness from a curve', () => {
  const same = Array.from({ length: 256 }, (_, input) => input)
  // One point makes no segment, so the table maps each brightness to itself.
  expect([...buildCurveTable([[9, 80]])]).toEqual(same)
  const line = buildCurveTable([
    [255, 255],
    [0, 0],
  ])
  expect([...line]).toEqual(same)
  // Outside the points the curve stays flat: inputs below 64 give 32, and those above 200 give
  // 255.
  const raised = buildCurveTable([
    [64, 32],
    [200, 255],
  ])
  expect([raised[0], raised[63], raised[64], raised[255]]).toEqual([32, 32, 32, 255])
})

it('changes the colours that are meant, and no opacity', () => {
  // Pure red has weight 1 among the reds, so full cyan takes away all 255. It lies 120 degrees
  // from green, beyond the 30 where weight ends.
  expect(changed([255, 0, 0], (pixels) => applySelectiveColor(pixels, 'reds', 100, 0, 0, 0))).toEqual([0, 0, 0, 200])
  expect(changed([255, 0, 0], (pixels) => applySelectiveColor(pixels, 'greens', 100, 0, 0, 0))).toEqual([
    255, 0, 0, 200,
  ])
  expect(changed([10, 20, 30], (pixels) => applyPhotoFilter(pixels, [248, 160, 0], 0, true))).toEqual([10, 20, 30, 200])
  // Black has a lightness of 0, so keeping luminosity scales the tint back to black.
  expect(changed([0, 0, 0], (pixels) => applyPhotoFilter(pixels, [248, 160, 0], 50, true))).toEqual([0, 0, 0, 200])
  // Hue 0 takes the first weight alone: 40 percent of 255 is 102.
  expect(changed([255, 0, 0], (pixels) => applyGreyscaleMix(pixels, 40, 60, 40, 60, 20, 80))).toEqual([
    102, 102, 102, 200,
  ])
  // A grey has no spread between its channels for the weights to act on.
  expect(changed([90, 90, 90], (pixels) => applyGreyscaleMix(pixels, 0, 0, 0, 0, 0, 0))).toEqual([90, 90, 90, 200])
})

const adjusted = (type: AdjustmentKind, config: object, pixel = [200, 100, 50], enabled = true) =>
  changed(pixel, (pixels) => applyAdjustment(pixels, { type, enabled, config: { ...config } })).slice(0, 3)

it('leaves a picture as it is until an adjustment is set', () => {
  // These kinds are exempt from the check with default settings, but must still do nothing when
  // disabled.
  const atOnce = new Set(['black-white', 'photo-filter', 'invert', 'posterize', 'threshold', 'gradient-map'])
  for (const type of Object.keys(adjustmentNames) as AdjustmentKind[]) {
    const config = defaultAdjustmentConfig(type)
    if (!atOnce.has(type)) expect([type, adjusted(type, config)]).toEqual([type, [200, 100, 50]])
    expect([type, adjusted(type, config, undefined, false)]).toEqual([type, [200, 100, 50]])
  }
})

it('adjusts colours as each kind says', () => {
  // The pixel 200, 100, 50 has a lightness of 124.2, hence the thresholds on either side of it.
  const cases: [AdjustmentKind, object, number[]][] = [
    ['invert', {}, [55, 155, 205]],
    ['threshold', { threshold: 124 }, [255, 255, 255]],
    ['threshold', { threshold: 126 }, [0, 0, 0]],
    ['posterize', { levels: 2 }, [255, 0, 0]],
    ['levels', { inputMin: 50, inputMax: 200 }, [255, 85, 0]],
    ['channel-mixer', { red: [0, 0, 100], blue: [100, 0, 0] }, [50, 100, 200]],
    ['hue-saturation', { hue: 120 }, [50, 200, 100]],
    ['hue-saturation', { lightness: 100 }, [255, 255, 255]],
    ['vibrance', { saturation: -100 }, [124, 124, 124]],
    ['exposure', { exposure: -5, offset: -0.5 }, [0, 0, 0]],
    ['gradient-map', { startColor: '#ff0000', endColor: '#ff0000' }, [255, 0, 0]],
    ['brightness-contrast', { contrast: 100 }, [255, 0, 0]],
    ['gradient-map', { middle: [{ offset: 0.5, color: '#0000ff' }] }, [0, 0, 248]],
    [
      'hue-saturation',
      {
        color: 'blues',
        hue: 90,
        saturation: 0,
        lightness: 0,
        others: { reds: { hue: 0, saturation: -100, lightness: 0 } },
      },
      [138, 121, 113],
    ],
    [
      'selective-color',
      { color: 'blues', others: { reds: { cyan: 0, magenta: 0, yellow: 0, black: 100 } } },
      [175, 88, 44],
    ],
  ]
  // Settings under others count too. The pixel's hue is 20 degrees and its saturation 0.75, so its
  // weight among the reds is 0.75 * (1 - 20 / 30) = 0.25; full black then scales it by 0.875, and
  // 200 becomes 175.
  for (const [type, config, result] of cases) expect([type, adjusted(type, config)]).toEqual([type, result])
})
