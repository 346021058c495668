import { expect, it } from 'vitest'
import type { CatchUpItem } from './catchUp'
import { parseTriageAnswer, tokensFor, withTriage } from './triage'

it.each([
  ['Here you are: [{"id":"a","tier":"urgent","reason":"Asks for a price by Friday"}] Done.', { a: 'urgent' }],
  ['[{"id":"a","tier":"fyi"},{"id":"a","tier":"important"},{"id":4,"tier":"fyi"},null]', { a: 'important' }],
  ['[{"id":"a","tier":"at once"}]', undefined],
  ['{"id":"a"}', undefined],
  ['[{"id":', undefined],
])('reads the order out of %s', (answer, expected) => {
  const found = parseTriageAnswer(answer)
  expect(found && Object.fromEntries([...found].map(([id, { tier }]) => [id, tier]))).toEqual(expected)
})

it('asks for as many tokens as the entries need', () => {
  expect([12, 20].map(tokensFor)).toEqual([720, 800])
})

it('leaves a newsletter among the rest, whatever an AI says', () => {
  const item = (id: string, isPassive: boolean) =>
    ({ id, source: 'offer', baselineTier: 'fyi', ref: { isPassive } }) as unknown as CatchUpItem
  const triage = new Map(['letter', 'news'].map((id) => [id, { tier: 'urgent' as const, reason: 'Now' }]))
  const order = withTriage([item('letter', false), item('news', true)], triage)
  expect(order.map(({ baselineTier }) => baselineTier)).toEqual(['urgent', 'fyi'])
})
