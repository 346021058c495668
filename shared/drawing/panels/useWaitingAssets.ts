import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import type { AssetSource } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'

const unknown = {
  mime_type: null,
  folder_id: null,
  data: null,
  tags: null,
  asset_class: null,
  file_url: null,
  name: '',
}

/** A person's own files of these classes that wait in this browser until there is a connection. */
export function useWaitingAssets(source: AssetSource, classes: string): BrandAssetRow[] {
  const writes = useQueuedWrites('personal_assets')
  if (source !== 'personal') return []
  const wanted = classes.split(',')
  return writes.flatMap((write) => {
    if (write.kind !== 'insert') return []
    const row: BrandAssetRow = { ...unknown, ...write.row }
    return wanted.includes(row.asset_class ?? '') ? row : []
  })
}
