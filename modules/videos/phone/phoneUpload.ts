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

export async function sendToFilm(ticket: string, file: File, onProgress: (percent: number) => void): Promise<void> {
  const { name, type } = file
  const { path = '', storage_key } = await callFunction('mobile-upload-ticket', { action: 'file', ticket, name, type })
  await uploadFileWithProgress(path, file, onProgress)
  await callFunction('mobile-upload-ticket', { action: 'sent', ticket, storage_key, name, type })
}
