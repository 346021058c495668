import { createAIGatewayClient, type ImageRequest } from '~/packages/core/ai/aiGatewayClient'
import { usualModels } from '~/packages/core/ai/chatStyles'
import { finishedJob, resultOf } from '~/packages/core/ai/finishedJob'
import { AIGatewayError } from '~/packages/core/ai/gatewayErrors'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { extractGeneratedImageUrl } from './mockupPrompt'

/** In the words of the page, whatever the service calls it. */
function toldError(error: unknown): unknown {
  const { t } = translations
  if (!(error instanceof AIGatewayError)) return error
  if (error.type === 'rate_limit_error')
    return new Error(t('photos:products.tooMany', 'Too many images for now. Try again in a minute.'))
  if (error.type === 'auth_error') return new Error(t('photos:products.signIn', 'Sign in again, then try again'))
  return error
}

/** The provider keeps its files for a while only, and on a site that pages can't read. */
async function download(url: string): Promise<Blob> {
  if (url.startsWith('data:')) return blobOfDataUrl(url)
  const storage_key = userAssetStorageKey(getOmnarSession()?.user_id ?? '', 'mockup.png')
  const copy = await callFunction('upload-from-url', { url, bucket: 'assets', storage_key, is_preview: true })
  const answer = await fetch(copy.signed_url)
  if (!answer.ok) throw new Error(`The image could not be read (${answer.status})`)
  return answer.blob()
}

/** Has a picture made by the connected provider, and tells once it has begun. */
export async function generatePicture(
  request: Omit<ImageRequest, 'model' | 'context'>,
  signal: AbortSignal,
  note: (status: 'running') => void,
): Promise<ImageBitmap> {
  const gateway = createAIGatewayClient()
  const words = {
    failed: translations.t('editor:aiMockup.toastFailed', 'Generation failed'),
    late: translations.t('photos:products.late', 'The image took too long'),
  }
  try {
    const started = await gateway.generateImage({ ...request, model: usualModels.image, context: 'mockup' })
    let url = started.result_url ?? extractGeneratedImageUrl(started)
    if (!url) {
      if (!started.id) throw new Error(words.failed)
      const read = async (id: string) => {
        const job = await gateway.getJobStatus(id)
        if (job.status !== 'queued' && job.status !== 'pending') note('running')
        return job
      }
      url = resultOf(await finishedJob(read, started.id, { most: 120, words, signal })).result_url
    }
    if (!url) throw new Error(words.failed)
    return await createImageBitmap(await download(url))
  } catch (error) {
    throw toldError(error)
  }
}
