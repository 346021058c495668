import { expect, it } from 'vitest'
import { shownBackground, withBackgroundFill } from './PageBackgroundField'

const gradient = 'linear-gradient(90deg, #fff 0%, #000 100%)'

it('keeps the picture of a page above whatever is chosen behind it', () => {
  const picture = { type: 'image' as const, imageSrc: '/cup.png', color: '#111111' }
  const behind = withBackgroundFill(picture, gradient)
  expect(behind).toEqual({ ...picture, gradient })
  expect(shownBackground(behind)).toBe(gradient)
  expect(withBackgroundFill(behind, '#222222')).toEqual({ ...picture, color: '#222222', gradient: undefined })
  expect(withBackgroundFill({ color: '#333333' }, gradient)).toEqual({ type: 'gradient', color: '#333333', gradient })
  expect(shownBackground({})).toBe('#ffffff')
})
