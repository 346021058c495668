import { expect, it } from 'vitest'
import { fitQuadToAspect } from '~/modules/photos/compositor/drawImageOnQuad'
import { inTurnedFrame } from '~/modules/photos/model/turned'
import { dragHandle, resizeCursor } from './resizing'

const box = { x: 10, y: 10, width: 100, height: 50 }
const free = { isEven: false, isFromMiddle: false }

it('shows where a handle leads on a layer that is turned', () => {
  expect([resizeCursor('e', 90), resizeCursor('se', 90), resizeCursor('e', 0), resizeCursor('n', -45)]).toEqual([
    'ns-resize',
    'sw-resize',
    'ew-resize',
    'nwse-resize',
  ])
})

it('resizes from the other side, in proportion, or from the middle', () => {
  expect(dragHandle(box, 'nw', -20, -10, free)).toEqual({ x: -10, y: 0, width: 120, height: 60 })
  expect(dragHandle(box, 'e', 100, 0, { ...free, isEven: true })).toEqual({ x: 10, y: -15, width: 200, height: 100 })
  expect(dragHandle(box, 'e', 10, 0, { ...free, isFromMiddle: true })).toEqual({ x: 0, y: 10, width: 120, height: 50 })
  // Turned by a quarter, what grows to its right grows downwards.
  const wider = inTurnedFrame(box, { ...box, width: 120 }, 90)
  expect([wider.x, wider.y]).toEqual([0, 20])
})

it('lets a picture keep its proportions between four corners', () => {
  const corners: [number, number][] = [
    [0, 0],
    [200, 0],
    [200, 100],
    [0, 100],
  ]
  expect(fitQuadToAspect(corners, 100, 100)[0]).toEqual([50, 0])
  expect(fitQuadToAspect(corners, 400, 100)[2]).toEqual([200, 75])
})
