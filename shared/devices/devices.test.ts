import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { formatLastActive } from './devices'
import { teamSessionsProblem } from './teamSessionsProblem'

const now = new Date('2026-05-14T12:00:00Z')

it.each([
  [null, 'Unknown'],
  ['not a time', 'Just now'],
  ['2026-05-14T12:05:00Z', 'Just now'],
  ['2026-05-14T11:59:01Z', 'Just now'],
  ['2026-05-14T11:01:00Z', '59m ago'],
  ['2026-05-13T12:01:00Z', '23h ago'],
  ['2026-05-07T13:00:00Z', '6d ago'],
  ['2026-05-07T12:00:00Z', new Date('2026-05-07T12:00:00Z').toLocaleDateString()],
])('says when a device was last used: %s is %s', (at, words) => {
  expect(formatLastActive(at, translations.t, now)).toBe(words)
})

it.each([
  [400, { error: 'No access', details: 'Ask an owner' }, 'No access: Ask an owner'],
  [400, { error: 'No access', details: 'No access' }, 'No access'],
  [400, { details: 'Ask an owner' }, 'Error: Ask an owner'],
  [500, {}, 'Request failed (500)'],
])('reads why the devices of a team could not be read: %s with %o', (status, said, words) => {
  expect(teamSessionsProblem(status, said)).toBe(words)
})
