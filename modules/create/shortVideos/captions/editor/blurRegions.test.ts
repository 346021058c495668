import { expect, it } from 'vitest'
import { moveRegion, newRegion, resizeRegion } from './blurRegions'

const region = { x: 0.1, y: 0.1, width: 0.3, height: 0.2 }

it('keeps a field within the picture, and large enough to be held', () => {
  expect(moveRegion(region, 2, -2)).toEqual({ ...region, x: 0.7, y: 0 })
  expect(resizeRegion(region, -1, 5)).toEqual({ ...region, width: 0.1, height: 0.9 })
})

it('begins at the playhead, lasts two seconds, and ends with the film', () => {
  const drawn = newRegion(4, 5, [
    [0.9, 0.8],
    [0.5, 0.6],
  ])
  expect(drawn).toMatchObject({ x: 0.5, y: 0.6, startTime: 4, endTime: 5 })
  expect(newRegion(1, 5)).toMatchObject({ startTime: 1, endTime: 3 })
})
