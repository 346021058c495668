import type { Session } from '@supabase/supabase-js'
import { expect, it } from 'vitest'
import { adoptedSession, normalizeSession, signedInAt } from './omnarSession'
import { readTokenClaims } from './tokenClaims'

const now = new Date('2026-05-14T08:00:00Z')
const signedIn = (tenant_id?: string) =>
  ({
    access_token: 'a',
    refresh_token: 'r',
    user: { id: 'maya', email: 'maya@halden.example', app_metadata: { tenant_id }, user_metadata: {} },
  }) as unknown as Session
const remembered = (person: string) =>
  normalizeSession({ user_id: person, display_name: 'Maya Okafor', tenant_id: 'shop', permissions: ['crm'] }, now)

it.each([
  ['the workspace of their last session', remembered('maya'), 'studio', 'shop'],
  ['the one that this browser opened last', null, 'studio', 'studio'],
  ['the one that the backend names', null, null, 'halden'],
  ['nothing of another person', remembered('jonas'), null, 'halden'],
  ['the one that they were sent to', remembered('maya'), 'studio', 'halden', true],
])('opens %s', (_, stored, last, workspace, isSent = false) => {
  const session = adoptedSession(signedIn('halden'), stored, last, now, isSent)
  expect(session.tenant_id).toBe(workspace)
  expect(session.display_name).toBe(stored?.user_id === 'maya' ? 'Maya Okafor' : 'maya@halden.example')
})

it('knows when somebody signed in, also after a code and with renewed tokens', () => {
  const amr = [
    { method: 'totp', timestamp: 1_767_254_460 },
    { method: 'password', timestamp: 1_767_254_400 },
  ]
  const access_token = `x.${btoa(JSON.stringify({ amr }))}.x`
  expect(signedInAt({ ...signedIn(), access_token })).toBe('2026-01-01T08:00:00.000Z')
  expect(signedInAt(signedIn())).toBeUndefined()
})

it('reads tokens with names beyond plain letters', () => {
  const body = Buffer.from(JSON.stringify({ email: 'åse?>@halden.example' })).toString('base64url')
  expect(readTokenClaims(`x.${body}.x`)?.email).toBe('åse?>@halden.example')
  expect([readTokenClaims('nonsense'), readTokenClaims(null)]).toEqual([undefined, undefined])
})
