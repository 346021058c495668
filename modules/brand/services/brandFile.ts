import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { extensionOf } from './fileClasses'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'

/** What is known of the stored file of an asset. */
export function brandFile({ data, file_url }: Pick<BrandAssetRow, 'data' | 'file_url'>) {
  const { storageKey, thumbKey, previewKey, original_name, extension, width, height, description } = jsonObject(data)
  return {
    /** Only of files that are for some people: they need a new address each time. */
    storageKey: jsonText(storageKey) || undefined,
    thumbKey: jsonText(thumbKey) || undefined,
    previewKey: jsonText(previewKey) || undefined,
    url: file_url ?? undefined,
    originalName: jsonText(original_name) || undefined,
    extension: jsonText(extension) || undefined,
    width: typeof width === 'number' ? width : undefined,
    height: typeof height === 'number' ? height : undefined,
    description: jsonText(description),
  }
}

/** Endings by which programs know a type, where its own name is another one. */
const usualEndings: Record<string, string> = {
  'svg+xml': 'svg',
  jpeg: 'jpg',
  mpeg: 'mp3',
  quicktime: 'mov',
  'x-wav': 'wav',
  'vnd.lottie+json': 'lottie',
}

/** What a file of the brand is called where it is downloaded. */
export function downloadNameOf(asset: Pick<BrandAssetRow, 'name' | 'data' | 'file_url' | 'mime_type'>): string {
  const { originalName, extension } = brandFile(asset)
  if (originalName) return originalName
  // A drawing may be written out in its address, which then has no name.
  const path = asset.file_url?.startsWith('data:') ? '' : (asset.file_url ?? '')
  const last = decodeURIComponent(path.split(/[?#]/)[0]?.split('/').at(-1) ?? '')
  // Names that the storage made up say nothing.
  if (last.includes('.') && !/^[\da-f-]{36}\./.test(last)) return last
  const kind = asset.mime_type?.split('/')[1] ?? ''
  const ending = extension ?? (usualEndings[kind] || kind || (last.includes('.') ? extensionOf(last) : 'png'))
  return asset.name.toLowerCase().endsWith(`.${ending}`) ? asset.name : `${asset.name}.${ending}`
}

const commonRatios: [string, number][] = [
  ['1:1', 1],
  ['4:3', 4 / 3],
  ['3:2', 3 / 2],
  ['16:9', 16 / 9],
  ['3:4', 3 / 4],
  ['2:3', 2 / 3],
  ['9:16', 9 / 16],
]

/** What a file says of itself, beside its content. */
export function readFileMetadata(
  { name, lastModified }: Pick<File, 'name' | 'lastModified'>,
  { width, height }: { width?: number; height?: number } = {},
) {
  const ratio = width && height ? width / height : undefined
  const common = commonRatios.find(([, value]) => ratio && Math.abs(value - ratio) < 0.01)
  return {
    original_name: name,
    extension: extensionOf(name),
    last_modified: lastModified,
    ...(ratio && { width, height, aspect_ratio: common?.[0] ?? ratio.toFixed(2) }),
  }
}
