import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { jsonObject } from '~/packages/db/jsonObject'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'

/** Where the file of an asset lies: under its key, which needs an address each time, or at one that stays. */
export function fileOf({ data, file_url }: Pick<BrandAssetRow, 'data' | 'file_url'>) {
  const { storageKey } = jsonObject(data)
  return {
    storageKey: typeof storageKey === 'string' ? storageKey : undefined,
    address: resolveMediaSrc(file_url ?? ''),
  }
}

export const descriptionOf = ({ data }: Pick<BrandAssetRow, 'data'>): string => {
  const { description } = jsonObject(data)
  return typeof description === 'string' ? description : ''
}

const patience = 10_000
/** Drawings have any size: this one is seen, and leaves room for others. */
const drawingSide = 600

/** The picture's own size; nothing where it does not load. */
export async function naturalSize(address: string): Promise<{ width?: number; height?: number }> {
  const picture = new Image()
  picture.src = address
  const late = new Promise<void>((resolve) => setTimeout(resolve, patience))
  await Promise.race([picture.decode(), late]).catch(() => undefined)
  const { naturalWidth: width, naturalHeight: height } = picture
  if (!width || !height) return {}
  const isDrawing = /^data:image\/svg|\.svg(\?|$)/i.test(address)
  const scale = isDrawing ? drawingSide / Math.max(width, height) : 1
  return { width: width * scale, height: height * scale }
}
