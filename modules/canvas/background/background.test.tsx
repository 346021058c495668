import { expect, it } from 'vitest'
import { applyBackgroundAnalysis, backgroundOfPage, moodsFromPalette, parseGradientStops } from './backgroundStyle'

it('reads gradients and moods', () => {
  const css = 'linear-gradient(to bottom right, #ff0000, #0000ff)'
  expect(parseGradientStops(css)).toEqual([
    { color: '#ff0000', position: 0 },
    { color: '#0000ff', position: 100 },
  ])
  expect(parseGradientStops('linear-gradient(#fff, #00000080, #fff)').map(({ position }) => position)).toEqual([
    0, 100, 100,
  ])
  expect(parseGradientStops('none')).toHaveLength(2)
  expect([[], ['#ffffff', '#f0f0f0'], ['#fff'], ['#ff0000']].map(moodsFromPalette)).toEqual([
    ['dark'],
    ['light', 'minimal'],
    ['dark'],
    ['neutral', 'warm', 'vibrant'],
  ])
})

it('takes a ground over as a whole or in part, and keeps whose rules it bears', () => {
  const picture = { type: 'image' as const, imageSrc: 'sea.png', imageStorageKey: 'me/sea.png', color: '#ffffff' }
  const own = { id: 'ground', ruledAs: 'first', type: 'color' as const, color: '#111111' }
  const ofPicture = backgroundOfPage(picture, ['#33483f'])
  expect(applyBackgroundAnalysis(ofPicture, own, 'full', picture)).toMatchObject({
    id: 'ground',
    ruledAs: 'first',
    type: 'image',
    imageSrc: 'sea.png',
    imageStorageKey: 'me/sea.png',
    imageOpacity: 100,
  })
  expect(applyBackgroundAnalysis(ofPicture, own, 'color-only')).toEqual({
    ...own,
    color: '#33483f',
    gradient: undefined,
  })
  const plain = backgroundOfPage({ type: 'color', color: '#ebdcc6' })
  expect(applyBackgroundAnalysis(plain, picture, 'color-only')).toMatchObject({ type: 'color', imageSrc: 'sea.png' })
  expect(applyBackgroundAnalysis(plain, picture)).toEqual({ type: 'color', color: '#ebdcc6' })
  expect(applyBackgroundAnalysis(plain, own, 'image-only')).toEqual(own)
})
