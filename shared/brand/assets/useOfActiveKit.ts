import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useActiveBrandKit } from '~/shared/brand/activeBrandKit'

/** Which brand kits hold which assets. */
const kitAssetsQuery = (workspaceId: string) =>
  backendQuery(
    ['brand-kits', workspaceId, 'assets'],
    () => backendClient.from('brand_kit_asset_refs').select('asset_id, brand_kit_id').eq('workspace_id', workspaceId),
    { staleTime: 5 * 60_000 },
  )

/** Leaves out what belongs to other kits than the one that somebody works with in this browser. */
export function useOfActiveKit(): (assetId: string) => boolean {
  const { activeBrandKitId, brandKitEnabled } = useActiveBrandKit()
  const kitId = brandKitEnabled ? activeBrandKitId : null
  const { data = [] } = useQuery(kitAssetsQuery(useWorkspaceId()))
  const others = new Set<string>()
  const own = new Set<string>()
  for (const { asset_id, brand_kit_id } of data) (brand_kit_id === kitId ? own : others).add(asset_id)
  return (assetId) => !kitId || own.has(assetId) || !others.has(assetId)
}
