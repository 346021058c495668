/*
 * Pins down how a stored reason is split and where the confidence tones change.
 */
import { expect, it } from 'vitest'
import { confidenceTone, dismissReasons, readReason } from './intake'

// An unknown code loses its reason but keeps its detail, and null gives neither.
it.each([
  ['known_customer : Retail launch', dismissReasons.known_customer, 'Retail launch'],
  ['newsletter', dismissReasons.newsletter, undefined],
  ['newsletter:', dismissReasons.newsletter, undefined],
  ['by an older rule: because', undefined, 'because'],
  [null, undefined, undefined],
])('reads the reason in "%s"', (error, reason, detail) => expect(readReason(error)).toEqual({ reason, detail }))

// 0.795 would round to 80%, yet stays amber.
it('follows the value and not its rounding', () =>
  expect([0.8, 0.795, 0.49].map(confidenceTone)).toEqual(['green', 'amber', 'neutral']))
