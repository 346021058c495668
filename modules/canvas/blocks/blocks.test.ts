import { expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { blockForPage } from './blockForPage'
import { normalizeElementGroupOrigin } from './normalizeElementGroupOrigin'
import { cloneBannerElements } from './cloneBannerElements'

const price: CanvasElement[] = [
  {
    id: 'group',
    type: 'group',
    parentId: 'frame',
    x: 120.4,
    y: 80,
    width: 200.2,
    height: 50,
    children: ['photo', 'hole', 'gone'],
    mask: { nodeId: 'hole' },
  },
  { id: 'photo', type: 'image', parentId: 'group', x: 5, y: 6, width: 40, height: 40 },
  { id: 'hole', type: 'circle', parentId: 'group', x: 5, y: 6, width: 40, height: 40 },
  { id: 'line', type: 'connector', connectorFromId: 'group', connectorToId: 'photo' },
]

it('keeps a block that was saved out of a frame without that frame, from 0,0 on', () => {
  const { elements, width, height } = normalizeElementGroupOrigin(price.slice(0, 3))
  expect([width, height]).toEqual([200, 50])
  expect(elements[0]).toMatchObject({ x: 0, y: 0 })
  expect(elements[0]).not.toHaveProperty('parentId')
  expect(elements[1]).toEqual(price[1])
  expect(normalizeElementGroupOrigin([])).toEqual({ elements: [], width: 0, height: 0 })
})

it('copies a block with its members, its mask and its lines', () => {
  const [group, photo, hole, line] = cloneBannerElements(price, 'banner', 'Price')
  expect(group).toMatchObject({
    children: [photo?.id, hole?.id, 'gone'],
    mask: { nodeId: hole?.id },
    bannerSourceId: 'banner',
    bannerName: 'Price',
    bannerSourceElementId: 'group',
  })
  expect(group).not.toHaveProperty('parentId')
  expect(photo).toMatchObject({ parentId: group?.id, bannerSourceElementId: 'photo' })
  expect(photo).not.toHaveProperty('bannerSourceId')
  expect(line).toMatchObject({ connectorFromId: group?.id, connectorToId: photo?.id })
  expect(new Set([group, photo, hole, line].map((copy) => copy?.id)).size).toBe(4)
})

it('fits ready-made blocks to the page, and saved ones only where they have no room', () => {
  const block = { elements: price.slice(1, 2).map((one) => ({ ...one, parentId: undefined })), width: 200, height: 100 }
  const widths = (page: { width: number; height: number }, isReadyMade: boolean) =>
    blockForPage(block, page, isReadyMade).map(({ width }) => width)
  expect(widths({ width: 2000, height: 2000 }, true)).toEqual([240])
  expect(widths({ width: 2000, height: 2000 }, false)).toEqual([40])
  expect(widths({ width: 100, height: 2000 }, false)).toEqual([20])
})
