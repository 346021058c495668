import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { defaultModel, modelsForWords, usualModels, wordsOf } from '~/packages/core/ai/chatStyles'

export const longestPrompt = 400_000
export const longestAnswer = 8192

export type AiAction = 'chat' | 'image' | 'video' | 'stt'
type Words = {
  model?: string
  prompt?: string
  system?: string
  text?: string
  messages?: { content: Parameters<typeof wordsOf>[0] }[]
}

/** Those that pages may name, besides the usual one. */
export const namedModels = (): string[] =>
  (process.env.AI_MODELS ?? '')
    .split(',')
    .map((model) => model.trim())
    .filter(Boolean)

/** Holds a request to the models that the platform offers, and to a length that it can pay. */
export function checkRequest(action: AiAction, body: Words): void {
  // Who asks for words gets no pictures or films, to which not everybody has the right.
  const ofAction = action === 'image' || action === 'video' ? usualModels[action] : undefined
  const offered = [defaultModel, process.env.AI_GATEWAY_MODEL, ofAction, ...namedModels()]
  if (body.model && !offered.includes(body.model)) throw new FunctionProblem(400, 'This AI model is not offered here')
  const texts = [body.prompt, body.system, body.text, ...(body.messages ?? []).map(({ content }) => wordsOf(content))]
  if (texts.join('').length > longestPrompt) throw new FunctionProblem(413, 'The request to AI is too long')
}

/** Where a usual model for words is not offered, the platform's own takes its place. Pictures and films have models of their own. */
export function modelFor(action: AiAction, model: string | undefined): string | undefined {
  if (action === 'image' || action === 'video') return model ?? usualModels[action]
  return model && modelsForWords.includes(model) && !namedModels().includes(model) ? defaultModel : model
}
