/*
 * Checks how typed addresses are split and which campaigns can continue. The table pairs a status
 * with whether everybody is queued: a paused campaign can continue even when `is_queued` is true,
 * a queued one cannot.
 */
import { expect, it } from 'vitest'
import { addressesIn, canContinue } from './platformCampaigns'

it('finds the addresses between commas, and none where only commas stand', () => {
  expect(addressesIn(' ida@zorvex.example, , kim@zorvex.example,')).toEqual([
    'ida@zorvex.example',
    'kim@zorvex.example',
  ])
  expect(addressesIn(' , ,')).toEqual([])
})

it.each([
  ['queued', false, true],
  ['scheduled', false, true],
  ['queued', true, false],
  ['paused', true, true],
  ['sending', true, false],
  ['draft', false, false],
] as const)('one that is %s, with everybody queued: %s, can go on: %s', (status, is_queued, can) =>
  expect(canContinue({ status, is_queued })).toBe(can),
)
