/*
 * Checks when the picture of a frame keeps its name and when it gets another. The cases pass a
 * page through pictureNames and read the name of the frame 'shop'. A first name is the measure:
 * what nobody sees must give it again, and what shows must not.
 */
import { expect, it } from 'vitest'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { pictureNames } from './pictureNames'

/**
 * With the photo these are enough to reach the 300 laid-out elements below which no names are
 * given.
 */
const texts = Array.from({ length: 300 }, (_, index): CanvasElement => {
  return { id: `text-${index}`, type: 'text', parentId: 'shop', x: 0, y: index, width: 80, height: 9, text: 'Cup' }
})
const photo: CanvasElement = {
  id: 'photo',
  type: 'image',
  parentId: 'shop',
  imageStorageKey: 'cup.png',
  imageSrc: 'https://a.example/storage/v1/object/sign/assets/cup.png?token=a',
}
const frame: CanvasElement = { id: 'shop', type: 'frame', x: 10, y: 10, width: 400, height: 300, fill: '#fff' }
const all = [frame, ...texts, photo]

const nameWith = (elements: CanvasElement[]) => {
  const page: DesignPage = { id: 'page', name: 'Page 1', width: 0, height: 0, isEndless: true, elements }
  return pictureNames(page).get('shop')
}
const changed = (id: string, patch: Partial<CanvasElement>) =>
  all.map((element) => (element.id === id ? { ...element, ...patch } : element))

it('names the picture of a frame by what one sees in it', () => {
  const name = nameWith(all)
  expect(name).toMatch(/^shop\.\w{8,}$/)
  const turned = all.map((element) => Object.fromEntries(Object.entries(element).toReversed()) as CanvasElement)
  // A new name for any of these would have the same picture drawn and stored again.
  const same = {
    'opened anew': changed('photo', { imageSrc: 'https://a.example/storage/v1/object/sign/assets/cup.png?token=b' }),
    'in another order of fields': turned,
    moved: changed('shop', { x: 900, y: 40 }),
    'beside something new': [...all.map((element, zIndex) => ({ ...element, zIndex })), { ...frame, id: 'other' }],
  }
  for (const [what, elements] of Object.entries(same)) expect(nameWith(elements), what).toBe(name)
  // Unlike a move of the frame, a move inside it counts. The last case changes nothing but the
  // order of the list, which decides what lies above.
  const other = {
    'another word': changed('text-7', { text: 'Bowl' }),
    'another place': changed('text-7', { x: 5 }),
    'another picture': changed('photo', { imageStorageKey: 'bowl.png' }),
    'another ground': changed('shop', { fill: '#eee' }),
    'another order': [frame, photo, ...texts],
  }
  for (const [what, elements] of Object.entries(other)) expect(nameWith(elements), what).not.toBe(name)
})

it('keeps no pictures of a canvas that is painted soon', () => {
  // 299 texts without the photo are one too few, as the frame itself isn't counted.
  expect(nameWith([frame, ...texts.slice(1)])).toBeUndefined()
})
