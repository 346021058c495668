import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inviteGroupsQuery } from '~/packages/core/people/groupsData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { ShareGrant, ShareGrantRequest } from '~/shared/sharing/recipients'
import { showToast } from '~/shared/ui/showToast'
import { documentLists } from '~/modules/knowledge/documents/documentsData'
import { folderLists } from '~/modules/knowledge/documents/folders'
import { aclQuery } from './accessData'

/** Levels of access and the roles by which the sharing dialog knows them. */
const levels: Record<string, string> = { viewer: 'view', editor: 'edit', manager: 'manage' }
const roles: Record<string, string> = { view: 'viewer', edit: 'editor', manage: 'manager' }
export const accessRoles = Object.keys(levels)

/** Procedures say why they refuse. */
function check(answer: Json | null, otherwise: string): void {
  const { success, error } = jsonObject(answer)
  if (success !== true) throw new Error(typeof error === 'string' ? error : otherwise)
}

/** Who may open a document or a folder, and the ways to change that. */
export function useAccess(id: string) {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { currentWorkspace } = useCurrentWorkspace()
  const { data: acl = [] } = useQuery(aclQuery(workspaceId))
  const { members } = useWorkspaceMembers()
  const { data: groups = [] } = useQuery({ ...inviteGroupsQuery(workspaceId), enabled: workspaceId !== '' })

  const nameOf = (type: string, principal: string): ShareGrant['principal'] => {
    if (type === 'user') {
      const member = members.find(({ user_id }) => user_id === principal)
      const name = member?.display_name || member?.email || t('i18n.unknownUser', 'Unknown User')
      return { kind: 'user', name, email: member?.email, avatarUrl: member?.avatar_url }
    }
    if (type === 'role') {
      const group = groups.find((one) => one.id === principal)
      return { kind: 'group', name: group?.name ?? t('i18n.unknownGroup', 'Unknown Group') }
    }
    const name = t('i18n.everyoneIn', 'Everyone in {{name}}', { name: currentWorkspace?.name })
    return { kind: 'group', name }
  }
  const grants = acl
    .filter(({ resource_id }) => resource_id === id)
    .map((row): ShareGrant => ({
      id: row.id,
      principal: nameOf(row.principal_type, row.principal_id),
      role: roles[row.permission_level] ?? 'viewer',
    }))

  const refresh = async () => {
    const lists = ['kb-acl', 'folder-activity', ...documentLists, ...folderLists]
    await Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  }
  const update = useMutation({
    mutationFn: async ({ grant, role }: { grant: ShareGrant; role: string }) => {
      const change = { p_share_id: grant.id, p_permission: levels[role] ?? 'view' }
      const { data } = await backendClient.rpc('update_kb_document_share', change).throwOnError()
      check(data, 'Failed to update permission')
    },
    onSuccess: () => showToast({ title: t('i18n.permissionUpdated', 'Permission updated') }),
    onSettled: refresh,
    meta: { failureTitle: t('i18n.permissionNotUpdated', 'Failed to update permission') },
  })
  const remove = useMutation({
    mutationFn: async (grant: ShareGrant) => {
      const { data } = await backendClient.rpc('revoke_kb_document_share', { p_share_id: grant.id }).throwOnError()
      check(data, 'Failed to remove permission')
    },
    onSuccess: () => showToast({ title: t('i18n.permissionRemoved', 'Permission removed') }),
    onSettled: refresh,
    meta: { failureTitle: t('i18n.permissionNotRemoved', 'Failed to remove permission') },
  })
  const share = async (type: string, principal: string, role: string) => {
    const to = { p_principal_type: type, p_principal_id: principal, p_permission: levels[role] ?? 'view' }
    const { data } = await backendClient.rpc('share_kb_document', { p_document_id: id, ...to }).throwOnError()
    check(data, 'Failed to add permission')
    await refresh()
  }
  const openToAll = useMutation({
    mutationFn: () => share('workspace', workspaceId, 'editor'),
    meta: { failureTitle: t('i18n.permissionNotUpdated', 'Failed to update permission') },
  })
  return {
    grants,
    words: { done: t('i18n.permissionAdded', 'Permission added') },
    /** Nothing where everybody can open it already. */
    openToAll: acl.some((row) => row.resource_id === id && row.principal_type === 'workspace')
      ? undefined
      : openToAll.mutate,
    refresh,
    busyId: update.isPending ? update.variables.grant.id : remove.isPending ? remove.variables.id : undefined,
    changeRole: (grant: ShareGrant, role: string) => update.mutate({ grant, role }),
    remove: (grant: ShareGrant) => remove.mutate(grant),
    async grant({ principalUserId, principalGroupId, role }: ShareGrantRequest) {
      const principal = principalUserId ?? principalGroupId
      if (!principal) throw new Error(t('i18n.onlyMembers', 'Invite them to the workspace first'))
      await share(principalUserId ? 'user' : 'role', principal, role)
    },
  }
}
