import { translations } from '~/packages/core/translations'
import { isObject } from '~/packages/db/isObject'
import { refusalWords } from '~/packages/db/refusalWords'
import { noProviderNotice } from './plainAnswer'

/** Every failure of an AI request. `type` says which texts fit; `status` is 0 where no answer came. */
export class AIGatewayError extends Error {
  readonly status: number
  readonly type: string

  constructor(message: string, status: number, type: string) {
    super(message)
    this.name = new.target.name
    this.status = status
    this.type = type
  }
}

/** The backend answered in place of an AI, since none is connected. */
export class NoAIProviderError extends AIGatewayError {
  constructor() {
    super(noProviderNotice, 503, 'no_provider')
  }
}

/** Nobody is signed in, or the AI service does not know them. */
export class AIAuthError extends AIGatewayError {
  constructor(message: string) {
    super(message, 401, 'auth_error')
  }
}

/** What the backend says once a workspace has spent its AI of the day. */
export const usedUpForToday = 'This workspace has used up its AI for today. It goes on tomorrow.'

/** Goes with it, as people read the words in their own language. */
export const usedUpCode = 'used_up_for_today'

/** Too many requests for now, or for today. */
export class AIRateLimitError extends AIGatewayError {
  readonly isForToday: boolean

  constructor(message: string, code?: string) {
    super(message, 429, 'rate_limit_error')
    this.isForToday = code === usedUpCode || message === usedUpForToday
  }
}

type Refusal = { code?: string; error?: string | { message?: string; type?: string }; message?: string }

const readRefusal = async (answer: Response): Promise<Refusal> =>
  (await answer
    .clone()
    .json()
    .catch(() => null)) ?? {}

/** In the language of the reader, where the sentence is known. */
export const told = async (words: string) => (await refusalWords.translate?.(words).catch(() => words)) ?? words

/** Throws what the gateway refused, in its own words where it has any. */
export async function ensureGatewayOk(answer: Response, fallback: string): Promise<void> {
  if (answer.ok) return
  const { error, message: said, code } = await readRefusal(answer)
  const { message, type = 'server_error' } = typeof error === 'object' ? error : { message: error }
  const text = await told(message || said || fallback)
  if (answer.status === 401) throw new AIAuthError(text)
  if (answer.status === 429) throw new AIRateLimitError(text, code)
  throw new AIGatewayError(text, answer.status, type)
}

/** The JSON of an answer. Half of one, or something else, is told in words for people. */
export async function readGatewayAnswer<Answer>(answer: Response): Promise<Answer> {
  const found: unknown = await answer.json().catch((error: unknown) => {
    if (!(error instanceof SyntaxError)) throw error
  })
  if (isObject(found)) return found as Answer
  const words = translations.t('common:failure.garbled', 'The service did not answer properly')
  throw new AIGatewayError(words, 502, 'server_error')
}

/** Throws what the proxy refused. An error without an answer of the proxy is left to the caller. */
export async function mapProxyError(error: unknown): Promise<void> {
  const { context, message: own } = (error ?? {}) as { context?: unknown; message?: string }
  if (!(context instanceof Response)) return
  const { error: said, message, code } = await readRefusal(context)
  const text = await told((typeof said === 'object' ? said.message : said) || message || own || 'AI request failed')
  if (context.status === 429) throw new AIRateLimitError(text, code)
  if (context.status === 401 || context.status === 403) throw new AIAuthError(text)
  throw new AIGatewayError(text, context.status, 'proxy_error')
}
