import { brandFile } from '~/modules/brand/services/brandFile'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

/** Where the whole file is read. */
export function useBrandFileAddress(asset: Pick<BrandAssetRow, 'data' | 'file_url'> | null | undefined): string {
  const { storageKey, url } = asset ? brandFile(asset) : {}
  const { getUrl } = useBatchSignedUrls(storageKey ? [storageKey] : [])
  return storageKey ? (getUrl(storageKey) ?? '') : resolveMediaSrc(url)
}
