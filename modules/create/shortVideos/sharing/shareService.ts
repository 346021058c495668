import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { errorMessageOf } from '~/packages/db/backendError'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { writeBlobToNativeFile } from './nativeFiles'

export type SocialPlatform = {
  id: string
  name: string
  /** Opens the app of the network. */
  nativeScheme?: string
  /** Its page for a new post. */
  webUrl?: string
  /** Whether both take the caption at their end. */
  supportsDirectShare: boolean
}

export const socialPlatforms: SocialPlatform[] = [
  {
    id: 'instagram',
    name: 'Instagram',
    nativeScheme: 'instagram://library',
    webUrl: 'https://www.instagram.com/',
    supportsDirectShare: false,
  },
  {
    id: 'tiktok',
    name: 'TikTok',
    nativeScheme: 'snssdk1233://',
    webUrl: 'https://www.tiktok.com/upload',
    supportsDirectShare: false,
  },
  {
    id: 'youtube',
    name: 'YouTube',
    nativeScheme: 'youtube://',
    webUrl: 'https://www.youtube.com/upload',
    supportsDirectShare: false,
  },
  {
    id: 'facebook',
    name: 'Facebook',
    nativeScheme: 'fb://feed',
    webUrl: 'https://www.facebook.com/',
    supportsDirectShare: false,
  },
  {
    id: 'linkedin',
    name: 'LinkedIn',
    nativeScheme: 'linkedin://',
    webUrl: 'https://www.linkedin.com/feed/?shareActive=true',
    supportsDirectShare: false,
  },
  {
    id: 'x',
    name: 'X',
    nativeScheme: 'twitter://post?message=',
    webUrl: 'https://x.com/intent/post?text=',
    supportsDirectShare: true,
  },
]

type ShareRequest = {
  /** With its tags. */
  caption: string
  files?: Blob[]
  filenames?: string[]
  title?: string
  url?: string
  dialogTitle?: string
}
export type ShareResult = { success: boolean; method: 'native'; captionCopied?: boolean; error?: string }

type SharePlugin = {
  share: (content: {
    title: string
    text: string
    url?: string
    files?: string[]
    dialogTitle: string
  }) => Promise<unknown>
}
type Haptics = {
  impact: (how: { style: 'MEDIUM' }) => Promise<void>
  notification: (how: { type: 'SUCCESS' }) => Promise<void>
}

/** Phones answer a touch. Everywhere else nothing happens. */
export const touch = (kind: 'impact' | 'success'): void => {
  const haptics = isNativeShell() ? nativePlugin<Haptics>('Haptics') : undefined
  const felt = kind === 'impact' ? haptics?.impact({ style: 'MEDIUM' }) : haptics?.notification({ type: 'SUCCESS' })
  felt?.catch(() => undefined)
}

const nameOf = ({ filenames = [] }: ShareRequest, index: number) => filenames[index] ?? `share_${index}_${Date.now()}`
const filesOf = (request: ShareRequest) =>
  (request.files ?? []).map((blob, index) => new File([blob], nameOf(request, index), { type: blob.type }))

/** Whether this device has a sheet of its own for files. */
export const canShareFiles = (files: File[]): boolean =>
  (isNativeShell() && nativePlugin('Share') !== undefined) || navigator.canShare?.({ files }) === true

async function openSheet(request: ShareRequest, text: string): Promise<void> {
  const { title = 'Share', url, dialogTitle = 'Share your content', files = [] } = request
  const sheet = isNativeShell() ? nativePlugin<SharePlugin>('Share') : undefined
  if (!sheet) return navigator.share({ title, text, url, ...(files.length > 0 && { files: filesOf(request) }) })
  const written: string[] = []
  for (const [index, file] of files.entries())
    // oxlint-disable-next-line no-await-in-loop -- one after the other, as they may be large
    written.push(await writeBlobToNativeFile(file, nameOf(request, index), 'CACHE'))
  await sheet.share({ title, text, dialogTitle, ...(files.length > 0 ? { files: written } : { url }) })
}

/** Copies the caption and opens the sheet of the system. Closing that is a failure, too: "Share cancelled". */
export async function shareNative(request: ShareRequest): Promise<ShareResult> {
  const text = request.caption
  try {
    const captionCopied = await copyTextToClipboard(text)
    await openSheet(request, text)
    touch('impact')
    return { success: true, method: 'native', captionCopied }
  } catch (error) {
    const message = errorMessageOf(error, 'Share failed')
    const isCancelled = (error instanceof DOMException && error.name === 'AbortError') || /cancell?ed/i.test(message)
    return { success: false, method: 'native', error: isCancelled ? 'Share cancelled' : message }
  }
}

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Several pictures one after the other, with a pause between two: phones and browsers refuse what comes at once. */
export async function saveCarouselSlides(files: File[]): Promise<Saved> {
  for (const [index, file] of files.entries()) {
    // oxlint-disable no-await-in-loop -- see above
    if (index > 0) await wait(isNativeShell() ? 300 : 500)
    const { success, error } = await saveToCameraRoll({ blob: file, filename: file.name, type: 'image' })
    // oxlint-enable no-await-in-loop
    if (!success) return { success, error: error ?? `Failed to save slide ${index + 1}` }
  }
  return { success: true }
}

type MediaPlugin = Record<'savePhoto' | 'saveVideo', (file: { path: string }) => Promise<unknown>>
type Saved = { success: boolean; error?: string }

/** Puts a film or picture among the photos of a phone; in a browser it is a download. */
export async function saveToCameraRoll({
  blob,
  filename,
  type = 'video',
}: {
  blob: Blob
  filename: string
  type?: 'video' | 'image'
}): Promise<Saved> {
  try {
    const photos = isNativeShell() ? nativePlugin<MediaPlugin>('Media') : undefined
    if (!photos) return { success: !(await saveBlobToDevice(blob, filename)).cancelled }
    const path = await writeBlobToNativeFile(blob, filename, 'CACHE')
    await (type === 'image' ? photos.savePhoto({ path }) : photos.saveVideo({ path }))
    return { success: true }
  } catch (error) {
    console.warn('[shareService]', error)
    return { success: false, error: errorMessageOf(error, '') || undefined }
  }
}
