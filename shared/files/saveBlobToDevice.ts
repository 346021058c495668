import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { translations } from '~/packages/core/translations'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'

/** Where a file went; `native` on a phone, where the application itself told the person. */
export type SavedFile = { path: string; native: boolean; cancelled?: boolean }

type Filesystem = {
  writeFile: (file: {
    path: string
    data: string
    directory: 'DOCUMENTS'
    recursive: true
  }) => Promise<{ uri?: string }>
}

/** Saves a file that the page made: on a phone through the application, elsewhere as a download. */
export async function saveBlobToDevice(blob: Blob, name: string): Promise<SavedFile> {
  if (!isNativeShell()) return download(blob, name)
  return (await saveByBridge(blob, name)) ?? (await saveToDocuments(blob, name)) ?? download(blob, name)
}

/** The same for a picture or text in a data URL. */
export async function saveDataUrl(dataUrl: string, name: string): Promise<SavedFile> {
  return saveBlobToDevice(blobOfDataUrl(dataUrl), name)
}

function download(blob: Blob, name: string): SavedFile {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(blob)
  link.download = name
  link.click()
  // The browser reads the address after this script.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return { path: name, native: false }
}

async function saveByBridge(blob: Blob, name: string): Promise<SavedFile | undefined> {
  try {
    const answer = await window.__cap_dl_save?.(blob, name, blob.type || undefined)
    if (!answer) return undefined
    // Without the list to share it from, the file lies where the person never finds it.
    if (answer.ok && !answer.shareError) {
      if (!answer.cancelled) showToast({ title: translations.t('common:savedFile', 'Saved {{name}}', { name }) })
      return { path: answer.uri ?? name, native: true, ...(answer.cancelled && { cancelled: true }) }
    }
    console.warn('[native-save] __cap_dl_save returned not-ok:', answer.ok ? answer.shareError : answer.error)
  } catch (error) {
    console.warn('[native-save] __cap_dl_save threw:', error)
  }
  return undefined
}

async function saveToDocuments(blob: Blob, name: string): Promise<SavedFile | undefined> {
  const files = nativePlugin<Filesystem>('Filesystem')
  try {
    if (!files) throw new Error('The file system plugin is not registered')
    const data = await base64Of(blob)
    const { uri } = await files.writeFile({ path: name, data, directory: 'DOCUMENTS', recursive: true })
    showToast({ title: translations.t('common:savedToDocuments', 'Saved to Documents/{{name}}', { name }) })
    return { path: uri ?? `Documents/${name}`, native: true }
  } catch (error) {
    const title = translations.t(
      'common:savedByBrowser',
      'Filesystem plugin unavailable — falling back to browser download',
    )
    showToast({ kind: 'info', title, text: reasonOf(error) })
    return undefined
  }
}

const base64Of = async (blob: Blob) => (await dataUrlOf(blob)).split(',')[1] ?? ''
