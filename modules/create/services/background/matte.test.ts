import { expect, it } from 'vitest'
import { applyMatteToImage, imageToInputTensor, modelSize } from './matte'

it('shows the model whole steps of its grid', () => {
  expect(modelSize(4000, 3000)).toEqual({ width: 672, height: 512 })
  expect(modelSize(300, 200)).toEqual({ width: 768, height: 512 })
})

it('sorts the colours by channel', () =>
  expect(Array.from(imageToInputTensor(new Uint8ClampedArray([0, 255, 0, 9, 255, 0, 0, 9])))).toEqual([
    -1, 1, 1, -1, -1, -1,
  ]))

it('stretches the matte over the picture and keeps it within its bounds', () => {
  const pixels = new Uint8ClampedArray(3 * 4).fill(7)
  applyMatteToImage(pixels, 3, 1, { values: [-0.5, 1.5], width: 2, height: 1 })
  expect(Array.from(pixels)).toEqual([7, 7, 7, 0, 7, 7, 7, 128, 7, 7, 7, 255])
})
