/*
 * Checks that an invitation opened in one tab is found from another through the shared local
 * store, and that other paths are not.
 */
import { expect, it } from 'vitest'
import type { TextStore } from '~/packages/db/textStore'
import { keepInvitationPath, pendingInvitationPath } from './invitationPath'

function store(): TextStore {
  const values = new Map<string, string>()
  return {
    get: (key) => values.get(key) ?? null,
    // Map.set returns the map, so this reports true, as for a successful write.
    set: (key, value) => Boolean(values.set(key, value)),
    remove: (key) => void values.delete(key),
    keys: () => [...values.keys()],
  }
}

it.each([
  ['/join/kiln-helpers', '/join/kiln-helpers'],
  ['/auth/accept-invite?token=7', '/auth/accept-invite?token=7'],
  ['/settings/team', undefined],
  ['join/kiln-helpers', undefined],
])('finds the invitation %s again in another tab', (path, found) => {
  const [tab, local] = [store(), store()]
  keepInvitationPath(path, tab, local)
  // The fresh store plays the new tab, and '/home' is no invitation, so only the local store can
  // supply the answer.
  expect(pendingInvitationPath('/home', store(), local)).toBe(found)
})
