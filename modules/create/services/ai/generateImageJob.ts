import { createAIGatewayClient, type ImageRequest } from '~/packages/core/ai/aiGatewayClient'
import { usualModels } from '~/packages/core/ai/chatStyles'
import { finishedJob, resultOf } from '~/packages/core/ai/finishedJob'
import { AIGatewayError } from '~/packages/core/ai/gatewayErrors'

export type ImageWish = {
  prompt: string
  model?: string
  aspectRatio?: string
  style?: string
  referenceImages?: string[]
  numImages?: number
  /** What it is for, as the gateway counts it. */
  context?: string
  /** Ends the waiting. */
  signal?: AbortSignal
}

const words = { failed: 'Image generation failed', late: 'Image generation timed out. Please try again.' }

/** Has a picture made, and waits for it: three minutes at most. */
export async function generateImageJob(wish: ImageWish): Promise<{ url: string; credits?: number }> {
  const { model = usualModels.image, prompt, aspectRatio = '1:1', style, referenceImages, numImages, context } = wish
  const gateway = createAIGatewayClient()
  const request: ImageRequest = { model, prompt, aspect_ratio: aspectRatio, style, context }
  const started = await gateway.generateImage({ ...request, reference_images: referenceImages, num_images: numImages })
  const ready = started.result_url || started.image_url
  if (ready) return { url: ready, credits: started.actual_credits }
  if (!started.id) {
    throw new AIGatewayError('Image generation failed to start (no job id returned)', 0, 'job_error')
  }
  const job = await finishedJob(gateway.getJobStatus, started.id, { most: 90, words, signal: wish.signal })
  const { result_url: url, actual_credits: credits } = resultOf(job)
  if (!url) throw new AIGatewayError('Image generation completed but no result URL was returned', 0, 'job_error')
  return { url, credits }
}
