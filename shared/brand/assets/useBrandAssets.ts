import { useInfiniteQuery, useMutation, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { type AssetSource, assetsKey, assetsQuery, brandAssetsClient, setBrandAssetsWorkspace } from './brandAssets'

export const useAssetPlace = () => ({ userId: useUserId(), workspaceId: useWorkspaceId() })

export const useDamBrandAssets = (assetClass?: string, folderId?: string) =>
  useInfiniteQuery(assetsQuery('brand', useAssetPlace(), assetClass, folderId))

type Change = { failureTitle: string }

/** Writes into an asset, and shows it in every open panel. */
function useAssetChange<Wish>(source: AssetSource, meta: Change, change: (wish: Wish) => Promise<unknown>) {
  const place = useAssetPlace()
  const queryClient = useQueryClient()
  const lists = [
    assetsKey(source, place),
    // They say how much lies in them.
    [`dam-${source}-folders`],
    ['dam-all-assets'],
    ['brand-assets', place.workspaceId],
  ]
  return useMutation({
    meta,
    mutationFn: (wish: Wish) => {
      setBrandAssetsWorkspace(place.workspaceId)
      return change(wish)
    },
    onSuccess: () => Promise.all(lists.map((queryKey) => queryClient.invalidateQueries({ queryKey }))),
  })
}

type Description = { id: string; description: string }

export const useUpdateBrandAssetDescription = (meta: Change) =>
  useAssetChange('brand', meta, ({ id, description }: Description) =>
    brandAssetsClient.updateBrandAsset(id, { data: { description } }),
  )

export const useUpdatePersonalAssetDescription = (meta: Change) =>
  useAssetChange('personal', meta, ({ id, description }: Description) =>
    brandAssetsClient.updatePersonalAsset(id, { data: { description } }),
  )

export const useMovePersonalAsset = (meta: Change) =>
  useAssetChange('personal', meta, ({ id, folderId }: { id: string; folderId: string | null }) =>
    brandAssetsClient.updatePersonalAsset(id, { folder_id: folderId }),
  )

export const useDeletePersonalAsset = (meta: Change) =>
  useAssetChange('personal', meta, (id: string) => brandAssetsClient.deletePersonalAsset(id))

export const useCreatePersonalAsset = (meta: Change) =>
  useAssetChange('personal', meta, (fields: { [name: string]: Json }) => brandAssetsClient.createPersonalAsset(fields))

export const useUpdatePersonalAsset = (meta: Change) =>
  useAssetChange('personal', meta, ({ id, ...fields }: { id: string; [name: string]: Json }) =>
    brandAssetsClient.updatePersonalAsset(id, fields),
  )

export function useCreatePersonalFolder(meta: Change) {
  const place = useAssetPlace()
  const queryClient = useQueryClient()
  return useMutation({
    meta,
    mutationFn: async ({ name, parentId, assetClass }: { name: string; parentId?: string; assetClass: string }) => {
      setBrandAssetsWorkspace(place.workspaceId)
      return (await brandAssetsClient.createPersonalFolder({ name, parent_id: parentId, asset_class: assetClass })).data
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['dam-personal-folders'] }),
  })
}
