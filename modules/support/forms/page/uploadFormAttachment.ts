import { uploadWithProgress } from '~/packages/core/files/uploadWithProgress'
import { translations } from '~/packages/core/translations'
import { functionsAddress } from '~/packages/db/backendSettings'
import { readJson } from '~/packages/db/textStore'
import { headers, type FormAttachment } from './publicForm'

type Upload = {
  file: File
  form: { id: string; slug: string }
  fieldKey: string
  uploadToken: string
  signal?: AbortSignal
  onProgress: (percent: number) => void
}

/** Passes last an hour, and people have a form open for longer. */
async function newPass(slug: string): Promise<string | undefined> {
  const answer = await fetch(`${functionsAddress}/public-form-submit?slug=${encodeURIComponent(slug)}`, { headers })
  const said: unknown = await answer.json()
  return Object(said).uploadToken
}

/** Sends a file for a field ahead of the form. */
export async function uploadFormAttachment(upload: Upload, isLast = false): Promise<FormAttachment> {
  const { file, form, fieldKey, uploadToken, signal, onProgress } = upload
  const body = new FormData()
  body.set('file', file)
  body.set('formId', form.id)
  body.set('fieldKey', fieldKey)
  body.set('uploadToken', uploadToken)
  const address = `${functionsAddress}/form-upload-attachment?slug=${encodeURIComponent(form.slug)}`
  const { apikey = '' } = headers
  const answer = await uploadWithProgress(address, 'POST', body, { apikey }, { signal, onProgress }).catch(() => {
    throw new Error(translations.t('forms:networkError', 'Network error during upload.'))
  })
  const pass = answer.status === 401 && !isLast && (await newPass(form.slug).catch(() => undefined))
  if (pass) return uploadFormAttachment({ ...upload, uploadToken: pass }, true)
  const said = readJson<{ attachment?: FormAttachment; error?: string }>(answer.body) ?? {}
  if (answer.status >= 200 && answer.status < 300 && said.attachment) return said.attachment
  throw new Error(said.error || translations.t('forms:uploadFailed', 'Upload failed. Please try again.'))
}
