import { expect, it } from 'vitest'
import { type FloatingReaction, withReaction } from './floating'

it('lets few emoji of the bar rise at once, and no other text', () => {
  let floating: FloatingReaction[] = []
  for (let count = 0; count < 30; count++) floating = withReaction(floating, { emoji: '🎉' })
  expect(floating).toHaveLength(21)
  expect(floating.every(({ x, delay }) => x >= 10 && x <= 90 && delay <= 0.3)).toBe(true)
  for (const payload of [{ emoji: 'Buy now' }, { emoji: '' }, {}, null, undefined]) {
    expect(withReaction(floating, payload)).toBe(floating)
  }
})
