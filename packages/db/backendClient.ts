import { createClient, isAuthApiError, isAuthSessionMissingError } from '@supabase/supabase-js'
import { addressOf, createAuthRetryFetch, type Fetch } from './authRetryFetch'
import { backendAddress, backendKey } from './backendSettings'
import type { Database } from './database.types'
import { createRefreshLimiter } from './refreshLimiter'

const pageFetch = globalThis.fetch
const limiter = createRefreshLimiter()

/** Signing in and renewing never pass the retry below, which would wait for itself. */
const sendAuth: Fetch = async (input, init) => {
  if (!limiter.handles(addressOf(input), init?.method ?? 'GET')) return pageFetch(input, init)
  const response = await limiter.run(() => pageFetch(input, init))
  // The client ends the session on a refused renewal; one that is only asked to wait must not.
  return response.status === 429 ? new Response(response.body, { status: 503 }) : response
}

export const backendClient = createClient<Database>(backendAddress, backendKey, {
  global: {
    fetch: (input, init) => (addressOf(input).includes('/auth/v1/') ? sendAuth(input, init) : fetch(input, init)),
  },
})

let renewal: Promise<string | null> | undefined

/** A fresh access token in place of a refused one. Any number of refused requests cause one renewal. */
export function renewAccessToken(refused?: string): Promise<string | null> {
  renewal ??= renew(refused).finally(() => {
    renewal = undefined
  })
  return renewal
}

async function renew(refused?: string): Promise<string | null> {
  const { auth } = backendClient
  const stored = await storedToken()
  if (!stored || (refused && stored !== refused)) return stored
  const { data, error } = await auth.refreshSession()
  if (data.session) return data.session.access_token
  // Another tab may have renewed meanwhile.
  const latest = await storedToken()
  if (latest !== stored) return latest
  if (isAuthSessionMissingError(error) || isAuthApiError(error)) await auth.signOut({ scope: 'local' })
  return null
}

async function storedToken(): Promise<string | null> {
  const { data } = await backendClient.auth.getSession()
  return data.session?.access_token ?? null
}

let isInstalled = false

/** Lets every request of the page to the backend survive a token that has run out. */
export function installAuthRetryFetch(onRefused: () => void): void {
  if (isInstalled) return
  isInstalled = true
  globalThis.fetch = createAuthRetryFetch({ send: pageFetch, backendAddress, renew: renewAccessToken, onRefused })
}
