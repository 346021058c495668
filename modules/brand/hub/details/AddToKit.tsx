import { useQueries, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { brandKitsQuery, kitAssetsQuery } from '~/shared/brand/brandKitsData'
import { KitButton } from './KitButton'

/** Puts a logo or a combination into kits, or takes it out. */
export function AddToKit({ assetId, size }: { assetId: string; size?: 'sm' }) {
  const workspaceId = useWorkspaceId()
  const { inKit } = useHubChanges()
  const { data: kits = [] } = useQuery(brandKitsQuery(workspaceId))
  const assets = useQueries({ queries: kits.map(({ id }) => kitAssetsQuery(workspaceId, id)) })
  const holds = (kitId: string) =>
    assets[kits.findIndex(({ id }) => id === kitId)]?.data?.some(({ id }) => id === assetId) ?? false
  return (
    <KitButton
      size={size}
      isBusy={inKit.isPending}
      holds={({ id }) => holds(id)}
      onToggle={({ id }) => inKit.mutate({ kitId: id, [holds(id) ? 'removed' : 'added']: [assetId] })}
    />
  )
}
