/*
 * Checks that an unexpired view of the tab comes before the older browser keys, and that clearing
 * removes both.
 */
import { afterEach, expect, it } from 'vitest'
import { localText, tabText } from '~/packages/db/textStore'
import { clearSupportViewSession, readSupportViewSession } from './supportView'

const keep = (expires_at: string) =>
  tabText.set('support_view_session', JSON.stringify({ workspace_id: 'new', simulated_role: 'viewer', expires_at }))

afterEach(clearSupportViewSession)

it('shows the view of this tab until it ends, else the older one of the browser', () => {
  localText.set('viewingAsWorkspaceId', 'old')
  // An empty text is stored here and reads back as null.
  localText.set('viewingAsUserName', '')
  keep('2999-01-01T00:00:00Z')
  expect(readSupportViewSession()).toMatchObject({ workspaceId: 'new', simulatedRole: 'viewer', userName: null })
  // This expiry has passed, so the older keys answer although the tab still holds its entry.
  keep('2020-01-01T00:00:00Z')
  expect(readSupportViewSession()).toMatchObject({ workspaceId: 'old', userName: null, initiatorType: 'super_admin' })
  clearSupportViewSession()
  expect(readSupportViewSession()).toBeNull()
})
