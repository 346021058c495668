import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { queryInBatches } from '~/packages/db/queryInBatches'
import type { Json } from '~/packages/db/database.types'
import { brandAssetsClient, setBrandAssetsWorkspace } from '~/shared/brand/assets/brandAssets'
import { changeKitAssets } from '~/shared/brand/brandKitsData'
import { requireChanged } from '~/shared/records/requireChanged'

/** The queries that show assets and folders of the brand, also in the editors. */
export const hubLists = ['dam-brand-assets', 'dam-brand-folders', 'dam-all-assets', 'brand-colors', 'brand-kits']

export type AssetFields = { [name: string]: Json | undefined }
type Items = { assetIds: string[]; folderIds: string[] }

/** Changes to what lies in the library of the brand. Each shows as soon as it is stored. */
export function useHubChanges() {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = () => Promise.all(hubLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  const client = () => {
    setBrandAssetsWorkspace(workspaceId)
    return brandAssetsClient
  }
  const create = useMutation({
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
    mutationFn: (fields: AssetFields & { id: string }) => client().createBrandAsset(fields),
    onSuccess: refresh,
  })
  const update = useMutation({
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
    mutationFn: ({ id, ...fields }: AssetFields & { id: string }) => client().updateBrandAsset(id, fields),
    onSuccess: refresh,
  })
  /** The same for somebody who reads beside the fields that it did not work. */
  const save = useMutation({
    meta: { tellsFailure: true },
    mutationFn: ({ id, ...fields }: AssetFields & { id: string }) => client().updateBrandAsset(id, fields),
    onSuccess: refresh,
  })
  const move = useMutation({
    meta: { failureTitle: t('notMoved', 'This could not be moved') },
    mutationFn: ({ assetIds, folderIds, target }: Items & { target: string | null }) =>
      client().moveBrandItems(assetIds, folderIds, target),
    onSuccess: refresh,
  })
  const remove = useMutation({
    meta: { failureTitle: t('notDeleted', 'This could not be deleted') },
    mutationFn: async ({ assetIds, folderIds }: Items) => {
      // What lies in a folder goes with it, so files come first.
      for (const [table, ids] of [
        ['brand_hub_assets', assetIds],
        ['brand_hub_folders', folderIds],
      ] as const) {
        if (ids.length === 0) continue
        const gone = (some: string[]) => backendClient.from(table).delete().in('id', some).select('id')
        requireChanged((await queryInBatches(ids, gone, { atOnce: 1 })).data)
      }
    },
    onSettled: refresh,
  })
  const inKit = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    mutationFn: ({ kitId, ...change }: { kitId: string; added?: string[]; removed?: string[] }) =>
      changeKitAssets(workspaceId, kitId, change),
    onSuccess: refresh,
  })
  return { create, update, save, move, remove, inKit, refresh }
}
