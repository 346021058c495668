import { expect, it } from 'vitest'
import { placeFrames } from '~/modules/exchange/services/importing/placeFrames'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { boardPlaces, getImportedPagesBounds } from './boardPages'

const phone = { width: 400, height: 800 }
const frames = [
  { page: { id: 'shop', name: 'Shop' }, x: -500, y: 100, ...phone },
  { page: { id: 'till', name: 'Till' }, x: -500, y: 0, ...phone },
  { page: { id: 'shop', name: 'Shop' }, x: 100, y: 100, ...phone },
]
const own: DesignPage = { id: 'own', name: '', elements: [], ...phone }

it('keeps frames from a file as they lay there, with nothing on top of them, and looks at its first page first', () => {
  const places = placeFrames(frames)
  const pages = frames.map(({ page }, index): DesignPage => {
    const { x: originalX, y: originalY } = places[index]!
    return { ...own, id: `${index}`, figmaSourceInfo: { figmaPageId: page.id, originalX, originalY } }
  })
  expect(boardPlaces([pages[0]!, own, ...pages.slice(1)]).map(({ pageId, x, y }) => [pageId, x, y])).toEqual([
    ['0', -500, 100],
    ['own', -500, 2167],
    ['1', -500, 1300],
    ['2', 100, 100],
  ])
  expect(getImportedPagesBounds([own, ...pages])).toEqual({ x: -600, y: 0, width: 1200, height: 1000 })
  expect(getImportedPagesBounds([own])).toBeUndefined()
})
