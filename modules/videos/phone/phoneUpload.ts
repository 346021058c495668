import { uploadWithProgress } from '~/packages/core/files/uploadWithProgress'
import { translations } from '~/packages/core/translations'
import { backendAddress } from '~/packages/db/backendSettings'
import { callFunction } from '~/packages/db/callFunction'

/** Sends a file to the address that was made for it, and nowhere else. */
export async function uploadFileWithProgress(path: string, file: File, onProgress: (percent: number) => void) {
  const headers = { 'Content-Type': file.type }
  const { status } = await uploadWithProgress(`${backendAddress}${path}`, 'PUT', file, headers, { onProgress })
  if (status >= 200 && status < 300) return
  throw new Error(
    translations.t('editor:mobileUpload.uploadFailedWithStatus', 'Upload failed with status {{status}}', { status }),
  )
}

type Begun = { path?: string; storage_key?: string; isStored?: boolean }
/** Files that have begun: a second try needs no code that still lasts. */
const begun = new WeakMap<File, Begun>()

export async function sendToFilm(ticket: string, file: File, onProgress: (percent: number) => void): Promise<void> {
  const { name, type } = file
  const known = begun.get(file)
  const place: Begun = known ?? (await callFunction('mobile-upload-ticket', { action: 'file', ticket, name, type }))
  begun.set(file, place)
  const { path = '', storage_key, isStored } = place
  if (!isStored)
    await uploadFileWithProgress(path, file, onProgress).catch((error: unknown) => {
      // Its address has ended, unless only the line broke.
      if (!(error instanceof TypeError)) begun.delete(file)
      throw error
    })
  begun.set(file, { ...place, isStored: true })
  await callFunction('mobile-upload-ticket', { action: 'sent', ticket, storage_key, name, type })
}
