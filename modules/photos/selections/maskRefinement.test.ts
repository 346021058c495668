import { expect, it } from 'vitest'
import {
  applySoftMaskDecontaminated,
  edgeStrengthMap,
  keepLargeMaskIslands,
  quantizeColors,
  smoothMaskBoundaries,
} from './maskRefinement'

it('finds edges between colours', () => {
  const data = new Uint8ClampedArray(5 * 3 * 4).map((_, at) => (at % 20 >= 12 ? 90 : 0))
  expect([...edgeStrengthMap({ data, width: 5, height: 3 })].slice(5, 10)).toEqual([0, 0, 90, 90, 0])
})

it('names the few colours that stand for many', () => {
  const samples = [
    [0, 0, 0],
    [250, 250, 250],
    [2, 2, 2],
    [4, 4, 4],
  ] as [number, number, number][]
  expect(quantizeColors(samples, 2)).toEqual([
    { color: [2, 2, 2], count: 3 },
    { color: [250, 250, 250], count: 1 },
  ])
  expect(quantizeColors(samples, 9)).toHaveLength(4)
  expect(quantizeColors(samples, 0)).toHaveLength(1)
  expect(quantizeColors([], 3)).toEqual([{ color: [255, 255, 255], count: 1 }])
})

it('keeps the large parts of a mask, and a single one as soft as it is', () => {
  const single = Uint8Array.from([0, 200, 90, 0])
  keepLargeMaskIslands(single, 4, 1)
  expect([...single]).toEqual([0, 200, 90, 0])
  const several = new Uint8Array(200).fill(200, 0, 100)
  several[150] = 255
  several[101] = 90
  keepLargeMaskIslands(several, 200, 1)
  expect([several[50], several[101], several[150]]).toEqual([255, 0, 0])
})

it('takes the steps out of an edge', () => {
  const values = Uint8Array.from([0, 0, 0, 0, 90, 0, 0, 0, 0])
  smoothMaskBoundaries(values, 3, 3, 1)
  expect([...values]).toEqual([23, 15, 23, 15, 10, 15, 23, 15, 23])
})

it('leaves no rim of the old ground on a soft edge', () => {
  // Red inside, green ground; the pixel between them is a mix.
  const colors = [200, 0, 0, 255, 100, 100, 0, 255, 0, 200, 0, 255]
  const image = { data: Uint8ClampedArray.from(colors), width: 3, height: 1 }
  applySoftMaskDecontaminated(image, Uint8Array.from([255, 128, 0]))
  expect([...image.data]).toEqual([200, 0, 0, 255, 135, 65, 0, 128, 0, 200, 0, 0])
})
