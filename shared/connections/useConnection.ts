import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { agreeAt } from './agreeAt'
import { callConnectionSecrets, type Owner } from './connectionsData'
import { useOmnarConnections } from './useOmnarConnections'

export type ConnectionState = 'loading' | 'connected' | 'expired' | 'not connected' | 'not set up'

/** What is left to do by hand after a connection ended here. */
export type Withdrawal = { isWithdrawn?: boolean; withdrawPlace?: string }

/**
 * The connection to an outside service: the person's own, or that of the workspace. `connect` leads to the service, or
 * takes the fields of a key. Where there are several accounts, `id` says which one.
 */
export function useConnection(service: string, owner: Owner = 'person', id?: string) {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data } = useOmnarConnections()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['omnar-connections'] })

  const offered = data?.services.find(({ id }) => id === service)
  const account = data?.oauth.find((one) => one.provider === service && one.owner === owner && (!id || one.id === id))
  const key = owner === 'workspace' ? data?.integrations.find((one) => one.provider === service) : undefined
  const worksByKey = owner === 'workspace' && !offered?.is_set_up && Boolean(offered?.key_fields.length)

  const connect = useMutation({
    mutationFn: async (credentials?: Record<string, string>) => {
      if (!credentials) return agreeAt(service, workspaceId, owner)
      await callConnectionSecrets('save', { tenant_id: workspaceId, integration_type: service, credentials })
      return true
    },
    meta: { tellsFailure: true },
    onSettled: refresh,
  })
  const disconnect = useMutation({
    mutationFn: async (): Promise<Withdrawal> => {
      if (key) {
        await callConnectionSecrets('remove', { tenant_id: workspaceId, integration_type: service })
        // A key stays good at the service; only there it can be ended.
        if (!account) return {}
      }
      return callFunction(`${service}-oauth`, { action: 'disconnect', workspaceId, owner, connectionId: account?.id })
    },
    onSettled: refresh,
  })

  const status = account?.status ?? key?.status
  const state: ConnectionState = !data
    ? 'loading'
    : status === 'connected' || status === 'expired'
      ? status
      : offered?.is_set_up || worksByKey
        ? 'not connected'
        : 'not set up'
  return { state, service: offered, account, key, worksByKey, connect, disconnect }
}
