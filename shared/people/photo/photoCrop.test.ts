import { expect, it } from 'vitest'
import { movedCrop, squareOf, wholePhoto } from './photoCrop'

const wide = { width: 400, height: 200 }

it('keeps the square within the picture, however far it is moved', () => {
  expect(squareOf(wide, wholePhoto)).toEqual({ left: 100, top: 0, side: 200 })
  expect(squareOf(wide, { ...wholePhoto, zoom: 2 })).toEqual({ left: 150, top: 50, side: 100 })
  const moved = movedCrop(wide, wholePhoto, 500, 30)
  expect(squareOf(wide, moved)).toEqual({ left: 0, top: 0, side: 200 })
  // And comes back at once.
  expect(squareOf(wide, movedCrop(wide, moved, -20, 0)).left).toBe(20)
})
