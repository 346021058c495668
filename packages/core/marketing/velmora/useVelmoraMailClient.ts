import { useMemo } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { velmoraMailClient, velmoraTransport } from './velmoraClient'
import type { VelmoraOperator } from './velmoraMail'

type Options = { model?: string; brand?: string | null }

/** The mail platform on behalf of the platform, or of the current workspace. `scope` names its campaigns in queries. */
export function useVelmoraMailClient({ model = 'platform', brand }: Options = {}) {
  const workspaceId = useWorkspaceId() || null
  const ownBrand = brand ?? (model === 'platform' ? 'glimmora' : null)
  return useMemo(() => {
    const operator: VelmoraOperator = { model, zorvex_workspace_id: workspaceId, brand: ownBrand }
    const scope = `${model}:${ownBrand ?? workspaceId ?? 'default'}`
    return { client: velmoraMailClient(velmoraTransport(operator)), scope, operator }
  }, [model, workspaceId, ownBrand])
}
