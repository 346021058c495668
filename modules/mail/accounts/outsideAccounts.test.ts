import { expect, it } from 'vitest'
import { accountGate } from '~/modules/mail/services/accountGate'
import { isSendOnly, syncFunction } from './outsideAccounts'

it.each([
  [false, false, false, 'feature'],
  [true, false, true, 'workspace'],
  [true, true, false, 'permission'],
  [true, true, true, null],
])('blocks with feature %s, workspace %s and permission %s by %s', (featureEnabled, allowed, hasPermission, reason) => {
  const gate = accountGate({ featureEnabled, allowedForWorkspace: allowed, hasPermission })
  expect(gate).toMatchObject({ blockedReason: reason, canConnect: reason === null })
})

it('reads accounts by the words of their provider', () => {
  expect(['Office 365', 'Outlook', 'microsoft'].map(syncFunction)).toEqual(Array(3).fill('microsoft-mail-sync'))
  expect(['Gmail', 'google', 'office'].map(isSendOnly)).toEqual([true, true, false])
})
