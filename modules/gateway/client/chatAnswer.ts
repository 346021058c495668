import { type ChatStyle } from '~/packages/core/ai/chatStyles'
import { parseGatewaySseLine, readStreamLines } from '~/packages/core/ai/gatewayStream'
import { readJson } from '~/packages/db/textStore'

export type TokenUsage = { prompt_tokens: number; completion_tokens: number; reasoning_tokens?: number }

type Counted = {
  usage?: {
    prompt_tokens?: number
    completion_tokens?: number
    input_tokens?: number
    output_tokens?: number
    completion_tokens_details?: { reasoning_tokens?: number }
  } | null
}

/** What an event of either style tells of tokens. Each one may know a part. */
function usageIn(line: string, before: TokenUsage | undefined): TokenUsage | undefined {
  const event = readJson<Counted & { message?: Counted }>(line.trim().replace(/^data: /, ''))
  const usage = event?.usage ?? event?.message?.usage
  if (!usage) return before
  return {
    prompt_tokens: usage.prompt_tokens ?? usage.input_tokens ?? before?.prompt_tokens ?? 0,
    completion_tokens: usage.completion_tokens ?? usage.output_tokens ?? before?.completion_tokens ?? 0,
    reasoning_tokens: usage.completion_tokens_details?.reasoning_tokens ?? before?.reasoning_tokens,
  }
}

/** The answer to a question as it is written: each time the words that came, and the tokens as far as they are known. */
export async function* readChatAnswer(
  body: ReadableStream<Uint8Array>,
  style: ChatStyle,
): AsyncGenerator<{ text?: string; usage?: TokenUsage }> {
  let usage: TokenUsage | undefined
  for await (const line of readStreamLines(body)) {
    const text = await parseGatewaySseLine(line, style)
    const counted = line.includes('"usage"') ? usageIn(line, usage) : usage
    if (text || counted !== usage) yield { text, usage: counted }
    usage = counted
  }
}
