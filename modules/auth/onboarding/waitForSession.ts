import type { Session } from '@supabase/supabase-js'
import { tenantOf } from '~/packages/core/identity/backendTokens'
import { backendClient } from '~/packages/db/backendClient'
import { expiresWithin } from '~/packages/db/tokenClaims'

type Wish = {
  timeoutMs?: number
  /** The token must be good for longer than this. */
  withinMs?: number
  /** The workspace that the token must name. */
  requireTenantId?: string
}

const pause = 500

/** The session with a token that lasts; after the deadline whatever there is. */
export async function waitForSession({
  timeoutMs = 12_000,
  withinMs = 60_000,
  requireTenantId,
}: Wish = {}): Promise<Session | null> {
  const { auth } = backendClient
  const isUsable = (session: Session | null): boolean =>
    session !== null &&
    !expiresWithin(session.access_token, withinMs / 1000, new Date()) &&
    (!requireTenantId || tenantOf(session.access_token) === requireTenantId)

  const deadline = Date.now() + timeoutMs
  for (let hasRefreshed = false; Date.now() < deadline; hasRefreshed = true) {
    const { data } = await auth.getSession()
    if (isUsable(data.session)) return data.session
    if (!hasRefreshed) {
      const renewed = await auth.refreshSession()
      if (isUsable(renewed.data.session)) return renewed.data.session
    }
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
  return (await auth.getSession()).data.session
}
