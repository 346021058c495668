/*
 * Checks the crop frame as plain arithmetic and then the crop of photos and layers, including the
 * way back. Most cases share one unturned layer in a photo of 1920 by 1080, and the expected
 * numbers follow from its box. The later cases chain commands, since a reset must also hold after
 * a layer was turned, distorted or laid anew.
 */
import { expect, it } from 'vitest'
import { perspectiveOf } from '~/modules/photos/compositor/perspective'
import { moveCorner } from '~/modules/photos/document/distort'
import { quadOfBox } from '~/modules/photos/fitting/quads'
import { newLayer, type PhotoContent } from '~/modules/photos/model/photoLayer'
import { beginCrop, crop, croppedAs, resetCrop } from './cropCommands'
import { commitCropWidth, cropToRatio, dragCrop, hitCropFrame } from './cropFrame'

const bounds = { x: 100, y: 100, width: 400, height: 200 }
const layer = newLayer('a', bounds, { id: 'a', src: 'a.png' })
const photo: PhotoContent = { layers: [layer], width: 1920, height: 1080, dpi: 72 }

it('finds the part of the frame that is meant', () => {
  // A third of 15 limits the reach to 5 instead of 10, so 4 is at the corner while 7 is free for
  // moving.
  const small = { x: 0, y: 0, width: 15, height: 15 }
  expect([hitCropFrame(small, 7, 7), hitCropFrame(small, 4, 4), hitCropFrame(small, 40, 4)]).toEqual([
    'move',
    'tl',
    'none',
  ])
})

it('takes a width that there is room for, and nothing else', () => {
  // From x 100 there is room for 1920 - 100 = 1820. Text that is no number, and 0, keep the 300.
  const frame = { ...beginCrop(photo), x: 100, width: 300 }
  expect(['5000', 'abc', '0', '640'].map((text) => commitCropWidth(text, frame).width)).toEqual([1820, 300, 300, 640])
  // The height limits the frame: 1080 * 0.8 = 864 wide, and (1920 - 864) / 2 = 528 keeps it in the
  // middle.
  const { x, width, height } = cropToRatio(beginCrop(photo), 4 / 5)
  expect([x, width, height]).toEqual([528, 864, 1080])
  // The right edge stays at 400 while the left one stops at 0.
  expect(dragCrop(frame, 'tl', -500, 0)).toMatchObject({ x: 0, width: 400 })
})

it('cuts no layer when the photo is cropped', () => {
  // The layer moves from 100, 100 by the start of the frame to 50, 80 and keeps its width.
  const next = crop(photo, { ...beginCrop(photo), x: 50, y: 20, width: 800, height: 1000 })
  expect(next).toMatchObject({ width: 800, height: 1000, layers: [{ bounds: { x: 50, y: 80, width: 400 } }] })
  expect(crop(photo, beginCrop(photo))).toBeNull()
})

it('brings back all of a cropped layer, also when it was turned and moved', () => {
  for (const rotation of [0, 90]) {
    const layers = [{ ...layer, rotation }]
    // The cut runs from 200 to 400 in a box from 100 to 500: it starts at 100 / 400 = 0.25 and
    // takes up half.
    const cut = crop({ ...photo, layers }, { ...beginCrop(photo, layers[0]), x: 200, width: 200 })
    expect(cut?.layers[0]).toMatchObject({ srcCrop: { x: 0.25, y: 0, width: 0.5, height: 1 } })
    const back = resetCrop({ ...photo, layers: cut?.layers ?? [] }, 'a').layers[0]
    expect(back).toMatchObject({ srcCrop: { x: 0, y: 0, width: 1, height: 1 }, originalBounds: undefined })
    // Turning there and back leaves tiny rounding errors, so the sides are compared loosely.
    for (const side of ['x', 'y', 'width', 'height'] as const) expect(back?.bounds[side]).toBeCloseTo(bounds[side])
  }
})

it('brings back all of a cropped layer whose corners were drawn apart since', () => {
  const cut = crop(photo, { ...beginCrop(photo, layer), x: 200, width: 200 })
  // Corner 1 is the top right one, pulled down from 400, 100.
  const pulled = moveCorner({ ...photo, layers: cut?.layers ?? [] }, 'a', 1, { x: 400, y: 150 })
  const back = resetCrop({ ...photo, layers: pulled.layers }, 'a').layers[0]
  expect(back?.srcCrop).toEqual({ x: 0, y: 0, width: 1, height: 1 })
  // What was seen before lies where it did.
  const { place } = perspectiveOf(back?.warpCorners ?? [])
  // The cropped part took up 0.25 to 0.75 of the whole width, so its upper corners are looked up
  // at these shares.
  expect([place(0.25, 0), place(0.75, 0)]).toEqual([
    { x: expect.closeTo(200), y: expect.closeTo(100) },
    { x: expect.closeTo(400), y: expect.closeTo(150) },
  ])
})

it('keeps the crop of a design that is laid anew', () => {
  const look = { projection: 'plane', bulge: 0, rounding: 0, light: 0, box: { turn: 0, tilt: 0, depth: 0 } } as const
  const fitted = { ...look, faces: {}, corners: quadOfBox({ x: 0, y: 0, width: 1, height: 1 }) }
  const layers = [{ ...layer, fitted }]
  const cut = crop({ ...photo, layers }, { ...beginCrop(photo, layers[0]), x: 200, width: 200 })?.layers[0] ?? layer
  // Moved and made larger, with its right half beyond the edge of the photo.
  const corners = quadOfBox({ x: 0, y: 0, width: 2, height: 1 })
  // The quad is twice as wide as the visible box, so the crop from 0.25 to 0.75 lands at 0.5 to
  // 1.5 and is cut off at 1. That leaves the right half: 1520 + 0.5 * 400 = 1720, and 200 wide.
  const anew = { ...layer, bounds: { x: 1520, y: 300, width: 400, height: 400 }, fitted: { ...fitted, corners } }
  expect(croppedAs(cut, anew)).toMatchObject({
    bounds: { x: 1720, y: 300, width: 200, height: 400 },
    srcCrop: { x: 0.5, y: 0, width: 0.5, height: 1 },
    originalBounds: anew.bounds,
  })
  // Without an earlier crop the new layer comes back as the very same object.
  expect(croppedAs(layer, anew)).toBe(anew)
})
