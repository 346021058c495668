import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { type ChatMessage, usualModels } from '~/packages/core/ai/chatStyles'
import { translations } from '~/packages/core/translations'
import { generateImageJob } from './generateImageJob'

type TextWish = { prompt: string; systemPrompt?: string; signal?: AbortSignal }
type PictureWish = {
  prompt: string
  style?: string
  referenceImages?: string[]
  /** Of the place that it fills. */
  width?: number
  height?: number
  context?: string
  signal?: AbortSignal
}
type FilmWish = {
  prompt: string
  /** In seconds. */
  duration?: number
  aspectRatio?: string
  style?: string
  startingImage?: string
  context?: string
  signal?: AbortSignal
}

function aspectRatioOf({ width, height }: PictureWish): string {
  if (!width || !height || width === height) return '1:1'
  return width > height ? '16:9' : '9:16'
}

/** Texts, pictures and films that an AI makes, each with what it took. Every method fails with words for people. */
export const AiProvider = {
  async generateText({ prompt, systemPrompt, signal }: TextWish): Promise<{ text: string; credits?: number }> {
    const asked: ChatMessage = { role: 'user', content: prompt }
    const messages: ChatMessage[] = systemPrompt ? [{ role: 'system', content: systemPrompt }, asked] : [asked]
    const answer = await createAIGatewayClient().complete({ model: usualModels.text, messages, signal })
    return { text: answer.content, credits: answer.actual_credits }
  },

  async generateImage(wish: PictureWish): Promise<{ imageUrl: string; credits?: number }> {
    const { prompt, style, referenceImages, context, signal } = wish
    const aspectRatio = aspectRatioOf(wish)
    const request = { model: usualModels.image, prompt, aspectRatio, style, referenceImages, context, signal }
    const { url, credits } = await generateImageJob(request)
    if (!url) {
      throw new Error(
        translations.t('common:aiProvider.noImageGenerated', 'No image was generated. Try a different description.'),
      )
    }
    return { imageUrl: url, credits }
  },

  async generateVideo(wish: FilmWish): Promise<{ videoUrl: string; credits?: number }> {
    const usual = { duration: 5, aspectRatio: '16:9', style: 'cinematic' }
    const film = { model: usualModels.video, ...usual, ...wish }
    const { result_url: videoUrl, actual_credits: credits } = await createAIGatewayClient().generateVideo(film)
    if (!videoUrl) {
      throw new Error(
        translations.t(
          'common:aiProvider.videoNoResultUrl',
          'Video generation completed but no result URL was returned',
        ),
      )
    }
    return { videoUrl, credits }
  },
}
