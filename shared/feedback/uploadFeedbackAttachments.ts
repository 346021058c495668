import { backendClient } from '~/packages/db/backendClient'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import type { FeedbackConfig } from './feedbackConfig'
import type { SupportAttachments } from './supportRequest'

/** A stored file of a report. It is private: links to it are signed for those who see the ticket. */
export type FeedbackAttachmentRecord = {
  filename: string
  size: number
  content_type: string
  storage_key: string
  bucket: string
}

const bucket = 'support-attachments'

/** What is stored, with the end of its name, as far as the workspace allows it. */
function uploadsOf(attachments: SupportAttachments, { capture }: Pick<FeedbackConfig, 'capture'>): [string, Blob][] {
  const { screenshotDataUrl, recordingBlob, debugReport, files = [] } = attachments
  const uploads: [string, Blob][] = []
  if (screenshotDataUrl && capture.screenshot) uploads.push(['screenshot.png', blobOfDataUrl(screenshotDataUrl)])
  if (recordingBlob && capture.screenRecording) uploads.push(['recording.webm', recordingBlob])
  if (debugReport) {
    uploads.push(['debug.json', new Blob([JSON.stringify(debugReport, null, 2)], { type: 'application/json' })])
  }
  if (capture.userAttachments) uploads.push(...files.map((file): [string, Blob] => [file.name, file]))
  return uploads
}

const typeOf = (name: string, file: Blob) =>
  file.type.split(';')[0] || (name === 'recording.webm' ? 'video/webm' : 'application/octet-stream')

/** Signs that a storage key must not hold. */
const keyName = (name: string) => name.replace(/[^\w.-]+/g, '_').slice(-80)

/** Stores the files of a report. One that fails is left out; the report goes all the same. */
export async function uploadFeedbackAttachments(
  attachments: SupportAttachments,
  config: FeedbackConfig,
): Promise<FeedbackAttachmentRecord[]> {
  const time = Date.now()
  const stored: FeedbackAttachmentRecord[] = []
  const store = async ([filename, file]: [string, Blob]) => {
    // Nobody can guess the address of a file from the time of a report.
    const storage_key = `feedback/${time}-${crypto.randomUUID()}-${keyName(filename)}`
    const content_type = typeOf(filename, file)
    try {
      const { error } = await backendClient.storage
        .from(bucket)
        .upload(storage_key, file, { contentType: content_type, upsert: false })
      if (!error) stored.push({ filename, size: file.size, content_type, storage_key, bucket })
      else console.warn('[useSubmitSupportTicket] attachment upload failed:', filename, error.message)
    } catch (error) {
      console.warn('[useSubmitSupportTicket] attachment upload error:', filename, error)
    }
  }
  await Promise.all(uploadsOf(attachments, config).map(store))
  return stored
}
