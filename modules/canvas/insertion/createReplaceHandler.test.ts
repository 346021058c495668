import { expect, it } from 'vitest'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { createReplaceHandler } from './createReplaceHandler'

function replaced(element: CanvasElement, ...given: Parameters<ReturnType<typeof createReplaceHandler>>) {
  let found: ElementPatch | undefined
  createReplaceHandler(element, (_id, patch) => (found = patch))(...given)
  return found && { ...element, ...found }
}

const box = { x: 5, y: 6, width: 70, height: 80, rotation: 30, zIndex: 4 }

it('puts a shape in the place of another one, in its colour', () => {
  const circle: CanvasElement = { id: 'c', type: 'circle', fill: '#33483f', ...box }
  const arrow = replaced(circle, 'svg-path', { shape: 'arrow-right', x: 0, width: 10, fill: 'red', name: 'Arrow' })
  expect(arrow).toMatchObject({
    id: 'c',
    type: 'svg-path',
    shape: 'arrow-right',
    fill: '#33483f',
    name: 'Arrow',
    ...box,
  })
  expect(replaced(circle, 'svg-path')).toBeUndefined()
})

it('leaves nothing of a photo that would come back, and keeps it in a frame', () => {
  const photo: CanvasElement = { id: 'p', type: 'image', imageSrc: '/a.png', imageStorageKey: 'a', ...box }
  expect(replaced(photo, 'icon', { svgContent: '<svg/>' })).toMatchObject({
    ...box,
    svgContent: '<svg/>',
    imageSrc: undefined,
    imageStorageKey: undefined,
  })
  expect(replaced(photo, 'clip-frame', { clipFrameConfig: { shape: 'heart', hasImage: false } })).toMatchObject({
    type: 'clip-frame',
    imageStorageKey: 'a',
    clipFrameConfig: { shape: 'heart', hasImage: true },
  })
})
