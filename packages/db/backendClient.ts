import { createClient, isAuthApiError, isAuthSessionMissingError } from '@supabase/supabase-js'
import { addressOf, createAuthRetryFetch, type Fetch } from './authRetryFetch'
import { backendAddress, backendKey, functionsAddress } from './backendSettings'
import type { Database } from './database.types'
import { askOnce } from './firstQuestions'
import { watchRequest } from './reachability'
import { inReadersWords } from './refusalWords'
import { createRefreshLimiter } from './refreshLimiter'
import { RegionSocket } from './regionSocket'
import { getRoutingRegion, regionHeader } from './routingRegion'
import { getOmnarSession } from './sessionStore'
import { spokenLanguage } from './spokenLanguage'
import { supportViewHeader } from './supportViewHeader'

const pageFetch = globalThis.fetch
const limiter = createRefreshLimiter()

/** Signing in and renewing never pass the retry below, which would wait for itself. */
const sendAuth: Fetch = async (input, init) => {
  if (!limiter.handles(addressOf(input), init?.method ?? 'GET')) return pageFetch(input, init)
  const response = await limiter.run(() => pageFetch(input, init))
  // The client ends the session on a refused renewal; one that is only asked to wait must not.
  return response.status === 429 ? new Response(response.body, { status: 503, headers: response.headers }) : response
}

function withHeaders(init: RequestInit | undefined, more: Record<string, string>): Headers {
  const headers = new Headers(init?.headers)
  for (const [name, value] of Object.entries(more)) headers.set(name, value)
  return headers
}

const send: Fetch = (input, sent) => {
  const address = addressOf(input)
  const init = { ...sent, headers: withHeaders(sent, spokenLanguage()) }
  if (address.includes('/auth/v1/')) return sendAuth(input, init)
  const view = supportViewHeader(address)
  if (Object.keys(view).length > 0) return fetch(input, { ...init, headers: withHeaders(init, view) })
  const region = address.startsWith(functionsAddress) && getRoutingRegion()
  if (!region) return askOnce(address, init, () => fetch(input, init))
  if (!init.headers.has(regionHeader)) init.headers.set(regionHeader, region)
  return askOnce(address, init, () => fetch(input, init))
}

export const backendClient = createClient<Database>(backendAddress, backendKey, {
  global: { fetch: (input, init) => inReadersWords(watchRequest(send(input, init))) },
  realtime: { transport: RegionSocket },
})

// The query cache asks again by itself. Twice over, half a minute would pass before anybody reads of a failure.
backendClient['rest'].retry = false

/** The signed-in person's access token, renewed when it has run out; null when signed out. */
export async function currentAccessToken(): Promise<string | null> {
  const { data } = await backendClient.auth.getSession()
  return data.session?.access_token ?? null
}

let renewal: Promise<string | null> | undefined

/** A fresh access token, in place of one that was refused. Any number of callers cause one renewal. */
export function refreshOmnarAccessToken(refused?: string): Promise<string | null> {
  renewal ??= renew(refused)
    .catch(() => null)
    .finally(() => {
      renewal = undefined
    })
  return renewal
}

async function renew(refused?: string): Promise<string | null> {
  const { auth } = backendClient
  const stored = await currentAccessToken()
  if (stored && refused && stored !== refused) return stored
  const refresh_token = stored ? undefined : getOmnarSession()?.omnar_refresh_token
  if (!stored && !refresh_token) return null
  const { data, error } = await auth.refreshSession(refresh_token ? { refresh_token } : undefined)
  if (data.session) return data.session.access_token
  // Another tab may have renewed meanwhile.
  const latest = await currentAccessToken()
  if (latest !== stored) return latest
  if (isAuthSessionMissingError(error) || isAuthApiError(error)) await auth.signOut({ scope: 'local' })
  return null
}

let isInstalled = false

/** Lets every request of the page to the backend survive a token that has run out. */
export function installAuthRetryFetch(onRefused: () => void): void {
  if (isInstalled) return
  isInstalled = true
  const renewRefused = (refused?: string) => refreshOmnarAccessToken(refused)
  globalThis.fetch = createAuthRetryFetch({ send: pageFetch, backendAddress, renew: renewRefused, onRefused })
}
