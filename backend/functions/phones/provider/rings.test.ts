/*
 * Checks the planning of rings as plain calculation, with seconds passed in as numbers and no
 * clock or database. Plans made by planRings are read through ringsAt and ringsUntil, or changed
 * by withoutRing.
 */
import { expect, it } from 'vitest'
import { planRings, ringsAt, ringsUntil, withoutRing } from './rings'

const [jonas, priya, mobile] = [{ user: 'jonas' }, { user: 'priya' }, { number: '+4790000001' }]
const group = { strategy: 'order', ring_seconds: 10, fallback_mode: 'forward', fallback_forward_to: '+4722000101' }
const namesAt = (rings: ReturnType<typeof planRings>, second: number) =>
  ringsAt(rings, second).map((ring) => ('user' in ring ? ring.user : ring.number))

it('rings one after another or all at once, and then where calls go that nobody took', () => {
  const inOrder = planRings(group, [jonas, priya, mobile])
  // The seconds lie on both sides of each change: until is exclusive, so 9 is still Jonas and 10
  // is Priya. Forwarding lasts from 30 to 55.
  expect([0, 9, 10, 29, 30, 54].map((second) => namesAt(inOrder, second))).toEqual([
    ['jonas'],
    ['jonas'],
    ['priya'],
    ['+4790000001'],
    ['+4722000101'],
    ['+4722000101'],
  ])
  const together = planRings({ ...group, strategy: 'all', fallback_mode: 'voicemail' }, [jonas, priya])
  expect([namesAt(together, 9), ringsUntil(together)]).toEqual([['jonas', 'priya'], 10])
})

it('goes on to the next one at once when somebody declines, and ends after the last', () => {
  const rings = planRings({ ...group, fallback_mode: 'voicemail' }, [jonas, priya])
  // Priya was due from 10 to 20; at second 4 she moves forward by 6, to 4 until 14.
  const left = withoutRing(rings, jonas, 4) ?? []
  expect([namesAt(left, 4), ringsUntil(left)]).toEqual([['priya'], 14])
  expect(withoutRing(left, priya, 5)).toBeUndefined()
  const together = planRings({ ...group, strategy: 'all', fallback_mode: 'voicemail' }, [jonas, priya])
  expect(withoutRing(together, jonas, 4)).toEqual([{ ...priya, from: 0, until: 10 }])
})
