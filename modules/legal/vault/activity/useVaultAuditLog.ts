import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { vaultAuditQuery, type VaultEvent } from '~/modules/legal/vault/vaultData'

/** The newest things that people did, in one collection or in all that the person manages. */
export function useVaultAuditLog(filter: { collectionId?: string } = {}, enabled = true) {
  const query = vaultAuditQuery(useWorkspaceId(), filter.collectionId)
  return useQuery({ ...query, enabled: enabled && query.enabled })
}

/** Notes what the person did. Nobody has to hear of it where that fails. */
export function useLogVaultEvent() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async ({ action, collectionId, itemId, details = {} }: VaultEvent) => {
      const { data } = await backendClient.auth.getSession()
      const userId = data.session?.user.id
      if (!workspaceId || !userId) return
      await backendClient
        .from('vault_audit_log')
        .insert({
          workspace_id: workspaceId,
          actor_id: userId,
          action,
          collection_id: collectionId ?? null,
          item_id: itemId ?? null,
          details,
        })
        .throwOnError()
    },
    meta: { tellsFailure: true },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['vault-audit', workspaceId] }),
  })
}
