import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useConnection } from './useConnection'

/** Whether the workspace can take payments by card. Of its key only the two ends ever reach a browser. */
export function useStripeKeyStatus() {
  const workspaceId = useWorkspaceId()
  const { state, key } = useConnection('stripe', 'workspace')
  return {
    isConnected: state === 'connected',
    hasValidKey: Boolean(key?.masked_key?.startsWith('rk_')),
    maskedKey: key?.masked_key ?? null,
    isLoading: state === 'loading',
    workspaceId,
  }
}
