import { queryOptions } from '@tanstack/react-query'
import { defaultModulePermissions, type ModulePermissions } from '~/packages/core/rights/modulePermissions'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

/** Roles that a workspace made for itself. */
export function customRolesQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['custom-roles', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('custom_roles')
        .select('id, name, color, permissions')
        .eq('workspace_id', workspaceId)
        .order('name')
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ permissions, ...role }): CustomRole => {
        const stored = jsonObject(permissions)
        const approvesEverything = jsonObject(stored.approvals).moderate_all === true
        return { ...role, permissions: defaultModulePermissions(stored), approvesEverything }
      })
    },
    staleTime: 60_000,
  })
}

export type CustomRole = {
  id: string
  name: string
  color: string | null
  permissions: ModulePermissions
  /** Whoever has it decides about all approvals, also those for which others are asked. */
  approvesEverything: boolean
}

export async function saveCustomRole(workspaceId: string, { approvesEverything, ...role }: CustomRole): Promise<void> {
  const permissions = { ...role.permissions, approvals: { moderate_all: approvesEverything } }
  await backendClient
    .from('custom_roles')
    .upsert({ ...role, permissions, workspace_id: workspaceId })
    .select('id')
    .single()
    .throwOnError()
}

/** Takes a role away and gives those who have it another one. */
export async function deleteCustomRole(id: string, next: { role: string; custom_role_id: string | null }) {
  const { role: p_role, custom_role_id } = next
  const end = { p_role_id: id, p_role, p_custom_role_id: custom_role_id ?? undefined }
  await backendClient.rpc('delete_custom_role', end).throwOnError()
}
