import { nativeAppConfig, type ShareTargetHandler } from '~/packages/core/boot/nativeAppConfig'
import { listenToPhone, nativePlugin } from '~/packages/core/boot/nativePlugin'
import { storeImportFile } from '~/packages/core/files/pendingImport'
import { appPages } from '~/packages/core/hosts/appPages'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

export type SharedFile = { path: string; mimeType?: string; name?: string }
type Filesystem = { readFile?: (file: { path: string }) => Promise<{ data?: unknown }> }

const types: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  heic: 'image/heic',
  heif: 'image/heic',
  webp: 'image/webp',
  gif: 'image/gif',
  svg: 'image/svg+xml',
  pdf: 'application/pdf',
}

const typeByName = (path: string) => types[path.split('.').at(-1)?.toLowerCase() ?? ''] ?? ''

/** A handler may take a whole family, as `image/*`. */
export const shareHandlerFor = (type: string, handlers: ShareTargetHandler[]): ShareTargetHandler | undefined =>
  handlers.find(({ mime_type }) => mime_type === type) ??
  handlers.find(({ mime_type }) => mime_type.endsWith('/*') && type.startsWith(mime_type.slice(0, -1)))

async function readNativeFileAsFile(path: string, type: string, name: string): Promise<File | null> {
  const files = nativePlugin<Filesystem>('Filesystem')
  if (!files?.readFile) {
    console.warn('[share-target] The phone lends no files')
    return null
  }
  try {
    const { data } = await files.readFile({ path })
    if (typeof data !== 'string' || !data) return null
    const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0))
    return new File([bytes], name, { type: type || typeByName(path) })
  } catch (error) {
    console.warn('[share-target] readNativeFileAsFile failed:', error)
    return null
  }
}

/** Opens a file that another application shares in the editor for its kind. */
async function handleSharedFiles(files: unknown): Promise<void> {
  const [shared] = Array.isArray(files) ? (files as Partial<SharedFile>[]) : []
  if (typeof shared?.path !== 'string' || !shared.path) return
  const { path } = shared
  const type = shared.mimeType || typeByName(path)
  const name = shared.name || path.split('/').at(-1) || path
  const { t } = translations
  const handler = shareHandlerFor(type, nativeAppConfig().shareTargetHandlers ?? [])
  if (!handler) {
    console.warn(
      `[share-target] no handler for mime=${type} name=${name}. Configure one in mobrigator's capabilities tab.`,
    )
    const title = t('common:fileKindRefused', '{{name}} is another kind of file', { name })
    const text = t('common:phone.kinds', 'Images and PDF files can be opened from other apps.')
    return showToast({ kind: 'error', title, text })
  }
  const file = await readNativeFileAsFile(path, type, name)
  if (!file || !(await storeImportFile(file, handler.import_type))) {
    return showToast({ kind: 'error', title: t('common:phone.notOpened', '{{name}} could not be opened', { name }) })
  }
  navigateInApp(handler.route)
}

function navigateInApp(route: string): void {
  if (/^\/(?![/\\])/.test(route)) return appPages.open(route)
  return console.warn('[share-target] handler.route is no page of ours; refusing to navigate off-app:', route)
}

export const followSharedFiles = (): (() => void) =>
  listenToPhone<{ files?: unknown }>('ShareTarget', 'shareReceived', ({ files }) => void handleSharedFiles(files))
