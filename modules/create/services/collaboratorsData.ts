import { queryOptions } from '@tanstack/react-query'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { ShareGrant, ShareGrantRequest } from '~/shared/sharing/recipients'

export function collaboratorsQuery(designId: string) {
  return queryOptions({
    queryKey: ['design-collaborators', designId],
    queryFn: async ({ signal }): Promise<ShareGrant[]> => {
      const { data } = await backendClient
        .from('canvas_design_collaborators')
        .select('id, email, role, profile:profiles(display_name, email, avatar_url), group:user_groups(name)')
        .eq('design_id', designId)
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ id, email, role, profile, group }) => ({
        id,
        role: role ?? 'viewer',
        principal: {
          kind: group ? 'group' : profile ? 'user' : 'email',
          name: group?.name ?? profile?.display_name ?? email ?? '',
          email: profile?.email ?? email,
          avatarUrl: profile?.avatar_url,
        },
      }))
    },
  })
}

export const grantAccess = (designId: string, request: ShareGrantRequest) =>
  callFunction('grant-design-access', { design_id: designId, ...request })

export const updateRole = (id: string, role: string): Promise<void> =>
  changeRow('canvas_design_collaborators', id, { role })

export const removeAccess = (id: string): Promise<void> => deleteRow('canvas_design_collaborators', id)
