import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import type { AIChatRequest } from '~/packages/core/ai/chatStyles'
import { AIGatewayError, NoAIProviderError } from '~/packages/core/ai/gatewayErrors'

const tag = '[equity-ai-service]'
const retryDelays = [800, 2500]

/** Worth another try: the service was down, or the line was. */
const isTransient = (error: unknown) =>
  error instanceof AIGatewayError &&
  error.type !== 'auth_error' &&
  error.type !== 'rate_limit_error' &&
  (error.status === 0 || error.status >= 500)

const sessionExpired = 'Session expired. Please sign in again.'
const rateLimited = 'Rate limit exceeded. Please wait a moment and try again.'

function wordsFor({ type, status, message }: AIGatewayError): string {
  if (type === 'auth_error') return sessionExpired
  if (type === 'rate_limit_error' || status === 429) return rateLimited
  if (status === 401) return sessionExpired
  const detail = message && message !== 'Request failed' ? ` — ${message}` : ''
  return status >= 500 || status === 0
    ? `AI service error (HTTP ${status})${detail}. Please try again.`
    : `AI request failed (HTTP ${status})${detail}.`
}

/** Its cause still tells the kind of failure. */
export const toUserFacingAIError = (error: AIGatewayError): Error => new Error(wordsFor(error), { cause: error })

/** What the AI answers; a failure says in words for people what happened. */
export async function callAI(request: AIChatRequest): Promise<string> {
  const wish = { max_tokens: 4096, temperature: 0.3, ...request }
  for (let attempt = 0; ; attempt++) {
    try {
      return (await createAIGatewayClient().complete(wish)).content
    } catch (error) {
      const delay = retryDelays[attempt]
      if (error instanceof NoAIProviderError) throw error
      if (delay !== undefined && isTransient(error)) {
        const count = `attempt ${attempt + 1}/${retryDelays.length}`
        console.warn(`${tag} transient gateway error — retrying in ${delay}ms (${count})`, error)
        await new Promise((resolve) => setTimeout(resolve, delay))
        continue
      }
      console.error(`${tag} callAI failed:`, error)
      throw error instanceof AIGatewayError ? toUserFacingAIError(error) : error
    }
  }
}
