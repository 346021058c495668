import { expect, it } from 'vitest'
import { applyGreyscaleMix, applyPhotoFilter, applySelectiveColor, buildCurveTable } from './adjustPixels'

const changed = (pixel: number[], change: (pixels: Uint8ClampedArray) => void) => {
  const pixels = new Uint8ClampedArray([...pixel, 200])
  change(pixels)
  return [...pixels]
}

it('reads a brightness from a curve', () => {
  const same = Array.from({ length: 256 }, (_, input) => input)
  expect([...buildCurveTable([[9, 80]])]).toEqual(same)
  const line = buildCurveTable([
    [255, 255],
    [0, 0],
  ])
  expect([...line]).toEqual(same)
  const raised = buildCurveTable([
    [64, 32],
    [200, 255],
  ])
  expect([raised[0], raised[63], raised[64], raised[255]]).toEqual([32, 32, 32, 255])
})

it('changes the colours that are meant, and no opacity', () => {
  expect(changed([255, 0, 0], (pixels) => applySelectiveColor(pixels, 'reds', 100, 0, 0, 0))).toEqual([0, 0, 0, 200])
  expect(changed([255, 0, 0], (pixels) => applySelectiveColor(pixels, 'greens', 100, 0, 0, 0))).toEqual([
    255, 0, 0, 200,
  ])
  expect(changed([10, 20, 30], (pixels) => applyPhotoFilter(pixels, [248, 160, 0], 0, true))).toEqual([10, 20, 30, 200])
  expect(changed([0, 0, 0], (pixels) => applyPhotoFilter(pixels, [248, 160, 0], 50, true))).toEqual([0, 0, 0, 200])
  expect(changed([255, 0, 0], (pixels) => applyGreyscaleMix(pixels, 40, 60, 40, 60, 20, 80))).toEqual([
    102, 102, 102, 200,
  ])
  expect(changed([90, 90, 90], (pixels) => applyGreyscaleMix(pixels, 0, 0, 0, 0, 0, 0))).toEqual([90, 90, 90, 200])
})
