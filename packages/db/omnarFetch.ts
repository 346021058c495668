import { refreshOmnarAccessToken } from './backendClient'
import { functionsAddress } from './backendSettings'
import { askOnce } from './firstQuestions'
import { omnarHeaders } from './omnarHeaders'
import { inReadersWords } from './refusalWords'
import { getOmnarSession } from './sessionStore'
import { spokenLanguage } from './spokenLanguage'
import { supportViewHeader } from './supportViewHeader'
import { expiresWithin } from './tokenClaims'

export type OmnarRequest = {
  method?: string
  /** Sent as JSON. */
  body?: unknown
  /** The workspace to act in, else the one worked in. */
  tenantId?: string
  userId?: string
  region?: string
  /** Of this function's own protocol. */
  headers?: Record<string, string>
  signal?: AbortSignal
}

/**
 * Calls an edge function as the signed-in person: `omnarFetch('workspace-api?tenant_id=…', { body })`.
 * Answers whatever came back, refusals in the language of the reader; the caller looks at its status.
 */
export async function omnarFetch(path: string, options: OmnarRequest = {}): Promise<Response> {
  const session = getOmnarSession()
  const userId = options.userId || session?.user_id
  if (!userId) throw new Error('No Omnar Mode session')
  const stored = session?.omnar_access_token
  const token = (expiresWithin(stored, 60, new Date()) && (await refreshOmnarAccessToken(stored))) || stored
  const address = `${functionsAddress}/${path}`
  const request = {
    method: options.method ?? 'POST',
    headers: { ...omnarHeaders(session, token, options), ...spokenLanguage(), ...supportViewHeader(address) },
    body: options.body === undefined ? undefined : JSON.stringify(options.body),
    signal: options.signal,
  }
  return inReadersWords(askOnce(address, request, () => fetch(address, request)))
}
