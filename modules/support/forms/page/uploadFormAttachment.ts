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

/** Sends a file for a field ahead of the form. */
export async function uploadFormAttachment(upload: Upload): Promise<FormAttachment> {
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
  const said = readJson<{ attachment?: FormAttachment; error?: string }>(answer.body) ?? {}
  if (answer.status >= 200 && answer.status < 300 && said.attachment) return said.attachment
  throw new Error(said.error || translations.t('forms:uploadFailed', 'Upload failed. Please try again.'))
}
