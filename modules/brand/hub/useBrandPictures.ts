import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { backendAddress } from '~/packages/db/backendSettings'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { brandFile } from '~/modules/brand/services/brandFile'

type Asset = Pick<BrandAssetRow, 'data' | 'file_url' | 'mime_type' | 'file_size'>

const publicFiles = `${backendAddress}/storage/v1/object/public/brand-assets/`
/** A drawing is sharp at any size, and mostly smaller than a picture of it. */
const isDrawing = ({ mime_type, file_url, file_size }: Asset) =>
  (/svg/.test(mime_type ?? '') || /\.svg$/i.test(file_url ?? '')) && (file_size ?? 0) < 200_000
const smallKey = (asset: Asset) =>
  brandFile(asset).thumbKey ?? (isDrawing(asset) ? brandFile(asset).storageKey : undefined)

/** Small pictures of assets for tiles. Those that are for some people need an address, all others have one. */
export function useBrandPictures(assets: Asset[]): (asset: Asset) => string {
  const { getUrl } = useBatchSignedUrls(
    assets.flatMap((asset) => (brandFile(asset).storageKey ? (smallKey(asset) ?? []) : [])),
  )
  return (asset) => {
    const { storageKey, thumbKey, url } = brandFile(asset)
    const key = smallKey(asset)
    if (storageKey) return (key && getUrl(key)) ?? ''
    // The transparent ground of a logo is lost in its small picture.
    if (thumbKey && !isDrawing(asset)) return publicFiles + thumbKey
    return /^(video|audio)/.test(asset.mime_type ?? '') ? '' : resolveMediaSrc(url)
  }
}

/** Where the whole file is read. */
export function useBrandFileAddress(asset: Asset | null | undefined): string {
  const { storageKey, url } = asset ? brandFile(asset) : {}
  const { getUrl } = useBatchSignedUrls(storageKey ? [storageKey] : [])
  return storageKey ? (getUrl(storageKey) ?? '') : resolveMediaSrc(url)
}
