import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { backendAddress } from '~/packages/db/backendSettings'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { BrandAssetRow } from './BrandAssetsClient'

type Asset = Pick<BrandAssetRow, 'data' | 'file_url' | 'mime_type' | 'file_size'>

const publicFiles = `${backendAddress}/storage/v1/object/public/brand-assets/`
/** A drawing is sharp at any size, and mostly smaller than a picture of it. */
const isDrawing = ({ mime_type, file_url, file_size }: Asset) =>
  (/svg/.test(mime_type ?? '') || /\.svg$/i.test(file_url ?? '')) && (file_size ?? 0) < 200_000
const isSeen = ({ mime_type }: Asset) => !/^(video|audio)/.test(mime_type ?? '')

function keysOf(asset: Asset) {
  const { storageKey, thumbKey } = jsonObject(asset.data)
  const [file, small] = [jsonText(storageKey) || undefined, jsonText(thumbKey) || undefined]
  return { file, small, shown: small ?? (isDrawing(asset) ? file : undefined) }
}

/**
 * Small pictures of assets for tiles. Those that are for some people need an address, all others have one. Older files have
 * no small picture: `isWhole` shows them as they are.
 */
export function useAssetPictures(assets: Asset[], { isWhole = false } = {}): (asset: Asset) => string {
  const keyOf = (asset: Asset) => {
    const { file, shown } = keysOf(asset)
    return file && (shown ?? (isWhole && isSeen(asset) ? file : undefined))
  }
  const { getUrl } = useBatchSignedUrls(assets.flatMap((asset) => keyOf(asset) ?? []))
  return (asset) => {
    const { file, small } = keysOf(asset)
    const key = keyOf(asset)
    if (file) return (key && getUrl(key)) ?? ''
    // The transparent ground of a logo is lost in its small picture.
    if (small && !isDrawing(asset)) return publicFiles + small
    return isSeen(asset) ? resolveMediaSrc(asset.file_url ?? '') : ''
  }
}
