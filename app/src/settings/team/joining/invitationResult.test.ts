import { expect, it, vi } from 'vitest'
import { generateInitialPassword } from './initialPassword'
import { parseInvitationResult } from './invitationResult'

it('makes first passwords of twelve signs, and none without a secure source', () => {
  expect(generateInitialPassword()).toMatch(/^[A-HJ-NP-Za-hjkmnp-z2-9]{10}[!@#$%^&*]\d$/)
  vi.stubGlobal('crypto', undefined)
  expect(generateInitialPassword).toThrow()
})

const known = { id: 'i7', email: 'lina@kiln.example', expires_at: '2026-05-21', short_code: '', token: '' }
it.each([
  [{ invitation: { id: 'i7', expiresAt: '2026-05-21' } }, known],
  [{ id: 'i7', email: 'lina@kiln.example', expires_at: '2026-05-21', token: 7 }, known],
  [{ id: 7, expires_at: '2026-05-21' }, undefined],
  [{ id: 'i7' }, undefined],
  ['i7', undefined],
])('reads %j as an invitation, or as none', (answer, result) => {
  expect(parseInvitationResult(answer, 'lina@kiln.example')).toEqual(result)
})
