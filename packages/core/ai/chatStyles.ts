/** A picture stands beside text by its address, or as a data URL. */
export type ChatPart =
  | { type: 'text'; text: string }
  | { type: 'image_url'; image_url: { url: string; detail?: 'high' } }
export type ChatMessage = { role: 'system' | 'user' | 'assistant'; content: string | ChatPart[] }

/** The words of a message without its pictures. */
export const wordsOf = (content: string | { type: string; text?: string }[]): string =>
  typeof content === 'string' ? content : content.flatMap(({ text }) => text ?? []).join('\n\n')

export type AIChatRequest = {
  /** Left out, the one that the platform has chosen. */
  model?: string
  messages: ChatMessage[]
  max_tokens?: number
  temperature?: number
  top_p?: number
  stop?: string[]
  signal?: AbortSignal
  /** It is written in the name of the company, and hears what the business profile says of that. */
  isForCompany?: boolean
  /** A chat shows what stands in for an answer where no AI is connected. Anything else fails then, with `NoAIProviderError`. */
  isChat?: boolean
  /** What it does for people, such as "translate-design", by which the workspace sees what AI saves. */
  feature?: string
}

export type AICompletion = {
  id: string
  model: string
  content: string
  finish_reason: string
  usage: { prompt_tokens: number; completion_tokens: number; total_tokens: number }
  /** What the gateway took for it, where it says so. */
  actual_credits?: number
}

/** How a request is written: with the system prompt apart, or as plain chat completions. */
export type ChatStyle = 'anthropic' | 'completions'

export const defaultModel = 'default'

/** What is asked for where nobody chose: for words and songs, for looking at pictures and reading print in them, and for making pictures and films. */
export const usualModels = {
  text: 'gemini-3.1-flash-lite',
  song: 'gpt-4.1-nano',
  vision: 'gemini-2.0-flash',
  print: 'gemini-3.1-pro',
  image: 'imagen-4',
  video: 'seedance-1.5-pro',
}
/** Where the platform does not offer them, its own model answers. */
export const modelsForWords: string[] = [usualModels.text, usualModels.song, usualModels.vision, usualModels.print]

export const chatStyleOf = (model = defaultModel): ChatStyle =>
  /\bclaude\b/i.test(model) ? 'anthropic' : 'completions'

export const chatPaths: Record<ChatStyle, string> = {
  anthropic: '/v1/messages',
  completions: '/v1/chat/completions',
}

/** Pictures as they are written where the system prompt stands apart. */
function partApart(part: ChatPart) {
  if (part.type === 'text') return part
  const { url } = part.image_url
  const [, media_type, data] = /^data:([^;,]+);base64,(.*)$/s.exec(url) ?? []
  return { type: 'image', source: data ? { type: 'base64', media_type, data } : { type: 'url', url } }
}

/** The request as its style wants it; what is not given is left out. */
export function chatBody(request: AIChatRequest, stream: boolean) {
  const { model = defaultModel, messages, max_tokens, temperature, top_p, stop } = request
  if (chatStyleOf(model) === 'completions') {
    return { model, messages, max_tokens, temperature, top_p, stop, stream }
  }
  const system = messages.filter(({ role }) => role === 'system').map(({ content }) => wordsOf(content))
  return {
    model,
    system: system.length > 0 ? system.join('\n\n') : undefined,
    messages: messages
      .filter(({ role }) => role !== 'system')
      .map(({ role, content }) => ({ role, content: typeof content === 'string' ? content : content.map(partApart) })),
    max_tokens: max_tokens ?? 4096,
    temperature,
    top_p,
    stop_sequences: stop,
    stream,
  }
}

/** An answer in either style. */
export type ChatAnswer = {
  id: string
  model: string
  content?: { text?: string }[]
  stop_reason?: string | null
  choices?: { message?: { content?: string | null }; finish_reason?: string | null }[]
  usage?: { input_tokens?: number; output_tokens?: number } | AICompletion['usage']
  actual_credits?: number
}

export function completionOf(answer: ChatAnswer): AICompletion {
  const { id, model, usage = {}, actual_credits } = answer
  if (!answer.choices) {
    const { input_tokens = 0, output_tokens = 0 } = usage as { input_tokens?: number; output_tokens?: number }
    return {
      id,
      model,
      content: answer.content?.[0]?.text ?? '',
      finish_reason: answer.stop_reason ?? 'stop',
      usage: {
        prompt_tokens: input_tokens,
        completion_tokens: output_tokens,
        total_tokens: input_tokens + output_tokens,
      },
      actual_credits,
    }
  }
  const [choice] = answer.choices
  const none = { prompt_tokens: 0, completion_tokens: 0, total_tokens: 0 }
  return {
    id,
    model,
    content: choice?.message?.content ?? '',
    finish_reason: choice?.finish_reason ?? 'stop',
    usage: { ...none, ...usage },
    actual_credits,
  }
}
