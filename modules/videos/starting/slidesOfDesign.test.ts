/*
 * Runs toSlideElement on an image element, changing one or two properties at a time, and looks
 * only at the content of the result. An undefined result means that no clip is made.
 */
import { expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { toSlideElement } from './slidesOfDesign'

it('makes clips only of what looks the same as one: all else is drawn', () => {
  const clipOf = (element: Partial<CanvasElement>) => {
    const cup: CanvasElement = { id: 'cup', type: 'image', imageStorageKey: 'cup.jpg', width: 100, height: 50 }
    return toSlideElement({ ...cup, ...element }, { width: 1000, height: 500 }, 5000, 0)?.content
  }
  // A look that is present but switched off does not count, and cover is the fit when none is
  // given.
  expect(clipOf({ imageFilters: { enabled: false } })).toMatchObject({ storageKey: 'cup.jpg', fitMode: 'cover' })
  expect(clipOf({ imageObjectFit: 'contain' })).toMatchObject({ fitMode: 'contain' })
  expect(clipOf({ imageCrop: { enabled: true, scale: 150 } })).toBeUndefined()
  expect(clipOf({ maskShape: 'star' })).toBeUndefined()
  expect(clipOf({ scaleX: -1 })).toBeUndefined()
  // The clip receives the words already in capitals.
  expect(clipOf({ type: 'text', text: 'Sale', textTransform: 'uppercase' })).toMatchObject({ text: 'SALE' })
})
