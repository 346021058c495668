import { expect, it } from 'vitest'
import type { Translate } from '~/packages/core/translations'
import { canApplyAll, formatAgo, replyOf } from './assistant'

const ingrid = { from_address: 'ingrid@nordhem.example' }

it.each<[Record<string, string>, string, string]>([
  [{ ...ingrid, subject: 'Prices', draft_text: 'Yes' }, 'ingrid@nordhem.example', 'Re: Prices'],
  [{ ...ingrid, subject: 'RE: Prices', reply_to: 'shop@nordhem.example' }, 'shop@nordhem.example', 'RE: Prices'],
  [{}, '', 'Re:'],
])('answers %j to %s with the subject %s', (payload, to, subject) => {
  expect(replyOf({ payload })).toEqual({ to, subject, text: payload.draft_text ?? '' })
})

it.each([
  [0.2, 'ea.justNow', undefined],
  [59, 'ea.minutesAgo', 59],
  [90, 'ea.hoursAgo', 2],
  [36 * 60, 'ea.daysAgo', 2],
])('says of %d minutes how long ago they were', (minutes, key, count) => {
  const t = ((found: string, _english: string, values?: { count: number }) => [
    found,
    values?.count,
  ]) as unknown as Translate
  const now = Date.parse('2027-03-10T12:00:00Z')
  const time = new Date(now - minutes * 60_000).toISOString()
  expect(formatAgo(time, t, now)).toEqual([`comms:${key}`, count])
  expect(formatAgo(null, t, now)).toBe('')
})

it('offers to apply several at once only where nobody has to read each of them', () => {
  expect(canApplyAll('archive_junk', 3)).toBe(true)
  expect(canApplyAll('archive_junk', 1)).toBe(false)
  expect(canApplyAll('draft_reply', 3)).toBe(false)
})
