import { expect, it } from 'vitest'
import type { Member } from '~/packages/core/people/membersData'
import { neededAs } from './leaving'

const now = new Date('2026-05-14T10:00:00Z')
const person = (id: string, role: string, lastActive: string | null, ends: string | null = null) =>
  ({ id, role, last_active_at: lastActive, access_ends_at: ends, created_at: '2025-01-01T00:00:00Z' }) as Member
const lately = '2026-05-01T00:00:00Z'
const longAgo = '2026-03-01T00:00:00Z'

it.each([
  ['an editor', person('me', 'editor', lately), [], undefined],
  ['an administrator alone', person('me', 'admin', lately), [person('a', 'editor', lately)], 'admin'],
  [
    'an administrator beside one who was not there lately',
    person('me', 'admin', lately),
    [person('a', 'admin', longAgo)],
    'admin',
  ],
  [
    'an administrator beside one whose access is over',
    person('me', 'admin', lately),
    [person('a', 'admin', lately, longAgo)],
    'admin',
  ],
  [
    'an administrator beside an owner who was there lately',
    person('me', 'admin', longAgo),
    [person('a', 'owner', lately)],
    undefined,
  ],
  ['the only owner', person('me', 'owner', lately), [person('a', 'admin', lately)], 'owner'],
  [
    'an owner beside one who leaves soon',
    person('me', 'owner', lately),
    [person('a', 'owner', lately, '2026-06-01')],
    'owner',
  ],
  ['an owner beside another', person('me', 'owner', lately), [person('a', 'owner', null)], undefined],
])('knows whether %s is needed', (_, me, others, role) => expect(neededAs(me, [me, ...others], now)).toBe(role))
