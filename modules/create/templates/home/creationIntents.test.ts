import { expect, it } from 'vitest'
import { clarifiedWish, detectCreationIntent } from './creationIntents'

it.each([
  ['  A business CARD for Ida', 'businessCard', undefined],
  ['Poster', 'poster', undefined],
  ['instagram poster', 'instagramPost', undefined],
  ['A card for the post', undefined, 'card'],
  ['Et innlegg', undefined, 'innlegg'],
  ['Vintage market', undefined, undefined],
  ['Something for the kiln', undefined, undefined],
  [' ', undefined, undefined],
])('understands "%s"', (wish, intent, term) => {
  const found = detectCreationIntent(wish)
  expect([found.intent?.id, found.ambiguousTerm?.keyword, found.needsClarification]).toEqual([intent, term, !!term])
})

it('puts what was meant into the wish, so that nobody is asked twice', () => {
  const wish = 'A Card for the fair'
  const term = detectCreationIntent(wish).ambiguousTerm!
  const clear = clarifiedWish(wish, term, 'Gift card')
  expect(clear).toBe('A Gift card for the fair')
  expect(detectCreationIntent(clear).intent?.id).toBe('giftCard')
})
