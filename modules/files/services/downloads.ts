import { type ImportType, importTypeOf } from '~/modules/exchange/services/importing/importTypes'
import { shownPicture } from '~/packages/core/files/shownPicture'
import { backendClient } from '~/packages/db/backendClient'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { functionsAddress } from '~/packages/db/backendSettings'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { storedFile, type LibraryFile } from './libraryFile'
import { getLifecyclePermissions } from './lifecycle'
import { logDamAudit } from './logDamAudit'

export type Fit = 'cover' | 'contain'
export type PictureFormat = 'image/jpeg' | 'image/png' | 'image/webp'
export type DownloadPreset = {
  width: number
  height: number
  fit: Fit
  format: PictureFormat
  /** From 0 to 1. */
  quality: number
  filename: string
}

const endings: Record<PictureFormat, string> = { 'image/jpeg': 'jpg', 'image/png': 'png', 'image/webp': 'webp' }

/** "Cobalt bottle.png" as "Cobalt bottle_square.jpg". */
export const resizedName = (name: string, size: string, format: PictureFormat): string =>
  `${name.replace(/\.\w{1,5}$/, '')}_${size.toLowerCase().replace(/\s+/g, '-')}.${endings[format]}`

/** A file is called by its name, with the ending that programs know it by. */
export function downloadName(file: LibraryFile): string {
  const { storageKey = '' } = storedFile(file)
  const ending = /\.\w{1,8}$/.exec(storageKey)?.[0] ?? ''
  const name = fileNameOf(file.name, 'asset')
  return name.toLowerCase().endsWith(ending) ? name : name + ending
}

/** As what editors read a file. */
export const importTypeOfFile = (file: LibraryFile): ImportType | undefined =>
  importTypeOf({ name: downloadName(file), type: storedFile(file).mimeType ?? '' })

/** Pictures that browsers draw can be had in other sizes: no drawings, and none of a photo program with its layers. */
export const canBeResized = (file: LibraryFile): boolean =>
  file.type === 'image' && !['svg', 'psd'].includes(importTypeOfFile(file) ?? '')

/** Where the stored file can be read for a minute; files of other sites come through ours. */
async function readableUrl(file: LibraryFile): Promise<{ url: string; headers?: Record<string, string> }> {
  const { storageKey } = storedFile(file)
  if (storageKey) {
    const { data, error } = await backendClient.storage.from('assets').createSignedUrl(storageKey, 60)
    if (error) throw error
    return { url: data.signedUrl }
  }
  if (!file.url) throw new Error('The file has no content')
  if (/^data:|^\//.test(file.url)) return { url: file.url }
  const { data } = await backendClient.auth.getSession()
  const headers = edgeFunctionHeaders(data.session?.access_token ?? '')
  return { url: `${functionsAddress}/image-proxy?url=${encodeURIComponent(file.url)}`, headers }
}

/** The stored file itself. */
export async function fetchFile(file: LibraryFile): Promise<Blob> {
  const { url, headers } = await readableUrl(file)
  const answer = await fetch(url, { headers })
  if (!answer.ok) throw new Error('Failed to fetch file')
  return answer.blob()
}

/** A picture in a box: cut to fill it, or whole within it. Nothing is seen through in a JPEG. */
export async function resizePicture(
  file: Blob,
  { width, height, fit, format, quality }: DownloadPreset,
): Promise<Blob> {
  const shown = await shownPicture(new File([file], 'picture', { type: file.type }))
  const source = await createImageBitmap(shown ?? file)
  const pick = fit === 'cover' ? Math.max : Math.min
  const scale = pick(width / source.width, height / source.height)
  const drawn = { width: Math.round(source.width * scale), height: Math.round(source.height * scale) }
  const canvas = document.createElement('canvas')
  canvas.width = fit === 'cover' ? width : drawn.width
  canvas.height = fit === 'cover' ? height : drawn.height
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Failed to resize image')
  if (format === 'image/jpeg') {
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context.imageSmoothingQuality = 'high'
  context.drawImage(
    source,
    (canvas.width - drawn.width) / 2,
    (canvas.height - drawn.height) / 2,
    drawn.width,
    drawn.height,
  )
  source.close()
  const made = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, format, quality))
  if (!made) throw new Error('Failed to resize image')
  return made
}

/** Saves a file on this device, as it is or in another size, and writes that down. It throws where that failed. */
export async function saveFile(file: LibraryFile, preset?: DownloadPreset): Promise<void> {
  const content = await fetchFile(file)
  const saved = preset ? await resizePicture(content, preset) : content
  await saveBlobToDevice(saved, preset?.filename ?? downloadName(file))
  void logDamAudit({
    workspaceId: file.workspace_id,
    action: 'asset.downloaded',
    targetType: 'asset',
    targetId: file.id,
    targetName: file.name,
    metadata: { file_size: saved.size },
  })
}

/** The same for tiles: whether the file was handed to the browser. */
export async function downloadAsset(file: LibraryFile, preset?: DownloadPreset): Promise<boolean> {
  if (!getLifecyclePermissions(file.state, null).canDownload) {
    console.warn('Download blocked by lifecycle state:', file.state)
    return false
  }
  try {
    await saveFile(file, preset)
    return true
  } catch (error) {
    console.error('Download failed:', error)
    return false
  }
}
