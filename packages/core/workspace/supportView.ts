/*
 * Works out whether a workspace is being looked at as somebody else, from two stores. The tab's
 * JSON entry comes first, but only until it expires; after that the older separate keys of the
 * browser are read. Both shapes end in one session type, and clearing has to empty both stores, or
 * the older view would show up once the tab's is gone.
 */
import { supportViewKey as tabKey } from '~/packages/db/supportViewHeader'
import { localText, readJson, tabText, type TextStore } from '~/packages/db/textStore'

/** A workspace looked at as one of its members, by support or by an administrator. */
export type SupportViewSession = {
  workspaceId: string
  workspaceName: string
  userId: string | null
  userName: string | null
  groupId: string | null
  groupName: string | null
  simulatedRole: string | null
  sessionId: string | null
  initiatorType: 'super_admin' | 'workspace_admin'
}

const olderKeys = {
  workspaceId: 'viewingAsWorkspaceId',
  workspaceName: 'viewingAsWorkspaceName',
  userId: 'viewingAsUserId',
  userName: 'viewingAsUserName',
  groupId: 'viewingAsGroupId',
  groupName: 'viewingAsGroupName',
  initiatorType: 'viewingAsInitiatorType',
  returnUrl: 'viewingAsReturnUrl',
}

type Stored = { [field: string]: string | undefined }

/**
 * Anything but "workspace_admin", even a missing type, becomes "super_admin".
 */
const initiator = (type: string | null | undefined) => (type === 'workspace_admin' ? type : 'super_admin')

/**
 * Takes the stores and the time as arguments, so the result depends on nothing else.
 */
export function supportViewIn(tab: TextStore, local: TextStore, now: Date): SupportViewSession | null {
  const stored = readJson<Stored>(tab.get(tabKey))
  // A missing or unreadable expiry parses to NaN, which is never greater than now, so such an
  // entry counts as ended.
  if (stored?.workspace_id && Date.parse(stored.expires_at ?? '') > now.getTime()) {
    return {
      workspaceId: stored.workspace_id,
      workspaceName: stored.workspace_name ?? '',
      userId: stored.user_id ?? null,
      userName: stored.user_name ?? null,
      groupId: stored.group_id ?? null,
      groupName: stored.group_name ?? null,
      simulatedRole: stored.simulated_role ?? null,
      sessionId: stored.session_id ?? null,
      initiatorType: initiator(stored.initiator_type),
    }
  }
  // An empty text counts as absent, unlike in the tab's entry, where only null or undefined does.
  const older = (field: keyof typeof olderKeys) => local.get(olderKeys[field]) || null
  const workspaceId = older('workspaceId')
  if (!workspaceId) return null
  return {
    workspaceId,
    workspaceName: older('workspaceName') ?? '',
    userId: older('userId'),
    userName: older('userName'),
    groupId: older('groupId'),
    groupName: older('groupName'),
    simulatedRole: null,
    sessionId: null,
    initiatorType: initiator(older('initiatorType')),
  }
}

/** The view that this tab shows in place of the person's own, if any. */
export function readSupportViewSession(): SupportViewSession | null {
  return supportViewIn(tabText, localText, new Date())
}

/** The view of somebody who runs the platform; administrators preview their own workspace in another way. */
export function readVisit(): SupportViewSession | null {
  const view = readSupportViewSession()
  // A view from the older keys has no session id, so it is never a visit.
  return view?.initiatorType === 'super_admin' && view.sessionId ? view : null
}

export function clearSupportViewSession(): void {
  tabText.remove(tabKey)
  Object.values(olderKeys).forEach(localText.remove)
}
