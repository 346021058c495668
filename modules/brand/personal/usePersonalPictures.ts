import { brandFile } from '~/modules/brand/services/brandFile'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

type Asset = Pick<BrandAssetRow, 'data' | 'file_url' | 'mime_type'>

const isPicture = ({ mime_type }: Asset) => Boolean(mime_type?.startsWith('image/'))
/** Older ones have no small picture beside them. */
const keyOf = (asset: Asset) => {
  const { thumbKey, storageKey } = brandFile(asset)
  return thumbKey ?? (isPicture(asset) ? storageKey : undefined)
}

/** Small pictures of a person's own things, which nobody else can read. */
export function usePersonalPictures(assets: Asset[]): (asset: Asset) => string {
  const { getUrl } = useBatchSignedUrls(assets.flatMap((asset) => keyOf(asset) ?? []))
  return (asset) => {
    const key = keyOf(asset)
    if (key) return getUrl(key) ?? ''
    return isPicture(asset) && !brandFile(asset).storageKey ? resolveMediaSrc(asset.file_url ?? '') : ''
  }
}
