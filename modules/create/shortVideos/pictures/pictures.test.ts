import { expect, it } from 'vitest'
import { breakLines } from './drawing'
import { overlayAlignment, placeOf } from './overlay'
import { fileNamesOf, readPictures, storedPictures } from './pictureDraft'

it('breaks a text into lines that fit, also within a word that is too long for one', () => {
  const measure = (words: string) => words.length
  expect(breakLines('five glazes on one mug', 10, measure)).toEqual(['five', 'glazes on', 'one mug'])
  expect(breakLines('Porzellanofen ja\n\nnein', 8, measure)).toEqual(['Porzella', 'nofen ja', '', 'nein'])
  expect(breakLines('ร้านของเราเปิดแล้ว', 10, measure)).toEqual(['ร้านของเรา', 'เปิดแล้ว'])
})

it.each([
  ['middle-left', 'center', 'start', [43, 490]],
  ['bottom-right', 'end', 'end', [937, 937]],
  ['top-center', 'start', 'center', [490, 43]],
])('puts a text to the place %s', (position, vertical, horizontal, place) => {
  const sides = overlayAlignment(position)
  expect(sides).toEqual({ vertical, horizontal })
  expect([sides.horizontal, sides.vertical].map((side) => placeOf(side, 1080, 100, 43))).toEqual(place)
})

it('names the files after the headline', () => {
  expect(fileNamesOf('Top 5 tips: grow!', true, 1)).toEqual(['Top-5-tips--grow--post.jpg'])
  expect(fileNamesOf('Five glazes on one mug, and more', false, 2)).toEqual([
    'Five-glazes-on-one-m-slide-1.jpg',
    'Five-glazes-on-one-m-slide-2.jpg',
  ])
})

it('finds a half-made post again as it was, without pictures that never arrived', () => {
  const slide = { id: 'a', text: 'Blue', position: 'top-left', picture: 'w/x/slide-1.webp' } as const
  const draft = {
    slides: [
      { ...slide, url: 'data:image/png;base64,' },
      { ...slide, id: 'b', picture: undefined, url: 'data:,' },
    ],
    hasTexts: false,
    quoteStyle: 'frame' as const,
    logo: { choice: 'words' as const, words: 'Halden' },
  }
  expect(readPictures(storedPictures(draft), (name) => `/${name}`)).toEqual({
    ...draft,
    slides: [{ ...slide, url: '/w/x/slide-1.webp' }],
  })
  expect(readPictures({ slides: 'none', logo: 3 }, String)).toMatchObject({ slides: [], quoteStyle: 'minimal' })
})
