/*
 * Checks where the shapes of a small drawing land in a cropped frame, when a mask is added, and
 * when no shapes are returned at all.
 */
import { expect, it } from 'vitest'
import { shapesInFrame } from './shapesInFrame'

const drawing =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><rect width="5" height="5" fill="red"/><circle cx="7" cy="7" r="3"/></svg>'
const frame = { id: 'frame', type: 'image' as const, name: 'logo.svg', x: 100, y: 50, width: 40, height: 20 }
const crop = { enabled: true, usePixelOffset: true, offsetXPx: 10, offsetYPx: 0, scaleFactorX: 2, scaleFactorY: 1 }

it('puts the shapes of a linked drawing where its picture would lie, and cuts off what reaches beyond the frame', async () => {
  // The crop halves the width of 40, so the drawing has 20 by 20 to fill and its 10 units are
  // doubled. The circle begins at 7 - 3 = 4, hence 8.
  const [group, ...shapes] = await shapesInFrame({ ...frame, imageCrop: crop }, drawing)
  expect(group).toMatchObject({ id: 'frame', type: 'group', name: 'logo.svg', x: 110, y: 50, width: 20, height: 20 })
  expect(shapes.map(({ x, y, width, parentId }) => [x, y, width, parentId])).toEqual([
    [0, 0, 10, 'frame'],
    [8, 8, 12, 'frame'],
  ])
  // Moved by 30, the drawing would reach from 30 to 50 in a frame 40 wide, so a mask is expected.
  const [cut, mask, inner] = await shapesInFrame({ ...frame, imageCrop: { ...crop, offsetXPx: 30 } }, drawing)
  expect(cut).toMatchObject({ id: 'frame', x: 100, width: 40, mask: { nodeId: mask?.id } })
  expect([mask?.width, inner?.x, inner?.parentId]).toEqual([40, 30, 'frame'])
})

it('leaves the picture where the frame has another outline', async () => {
  const clipPath = { d: 'M0 0H9V9Z', rule: 'nonzero' as const }
  expect(await shapesInFrame({ ...frame, imageCrop: crop, clipPath }, drawing)).toEqual([])
})
