import { normalizeBackendError } from '~/packages/db/backendError'
import { inReadersWords } from '~/packages/db/refusalWords'
import { backendAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { applyRegionHeader } from '~/packages/db/routingRegion'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { spokenLanguage } from '~/packages/db/spokenLanguage'
import { expiresWithin } from '~/packages/db/tokenClaims'

/** The token of somebody who is signed in; visitors have none. The backend client comes only where one must be renewed. */
export async function visitorToken(): Promise<string | undefined> {
  const stored = getOmnarSession()?.omnar_access_token
  if (!expiresWithin(stored, 60, new Date())) return stored
  const { renewIdentity } = await import('./renewIdentity')
  return renewIdentity(stored)
}

export const visitorHeaders = (token: string | undefined): Record<string, string> => ({
  ...applyRegionHeader(edgeFunctionHeaders(token)),
  ...spokenLanguage(),
})

/**
 * Calls a procedure or an edge function from a page for people outside, which goes without the backend client to stay small.
 * With a `pass` they are who it says, such as in a meeting.
 */
export async function callAsVisitor<Answer>(path: string, body: object, pass?: string): Promise<Answer> {
  const headers = visitorHeaders(pass ?? (await visitorToken()))
  const text = JSON.stringify(body)
  // The last words of a page that closes arrive, too. Browsers refuse to keep long ones.
  const keepalive = pass !== undefined && text.length < 1000
  const answer = await inReadersWords(fetch(backendAddress + path, { method: 'POST', headers, body: text, keepalive }))
  const said: unknown = await answer.json().catch(() => null)
  if (!answer.ok) throw normalizeBackendError({ ...(said as object), status: answer.status })
  return said as Answer
}
