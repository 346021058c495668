import type { Session } from '@supabase/supabase-js'
import { readTokenClaims } from './tokenClaims'

/** Who is signed in, and in which workspace. */
export type OmnarSession = {
  user_id: string
  email: string
  display_name: string
  avatar_url?: string
  role: string
  tenant_id: string
  tenant_name?: string
  permissions: string[]
  /** When the session was made, as an ISO text. */
  authenticated_at: string
  source: string
  access_token: string
  refresh_token?: string
  omnar_access_token: string
  omnar_refresh_token?: string
  app_access_token?: string
  app_refresh_token?: string
}

/** A session as callers write it: every field may be missing. */
export type SessionInput = Partial<OmnarSession> & { [field: string]: unknown }

/** The source of sessions that the backend's own sign-in made. */
export const backendSource = 'backend auth'

export function normalizeSession(input: SessionInput, now: Date): OmnarSession {
  const accessToken = input.omnar_access_token || input.access_token || ''
  const refreshToken = input.omnar_refresh_token || input.refresh_token || undefined
  return {
    ...input,
    user_id: input.user_id || '',
    email: input.email || '',
    display_name: input.display_name || input.email || '',
    avatar_url: input.avatar_url || undefined,
    role: input.role || 'viewer',
    tenant_id: input.tenant_id || '',
    tenant_name: input.tenant_name || undefined,
    permissions: input.permissions ?? [],
    authenticated_at: input.authenticated_at || now.toISOString(),
    source: input.source || backendSource,
    access_token: accessToken,
    refresh_token: refreshToken,
    omnar_access_token: accessToken,
    omnar_refresh_token: refreshToken,
  }
}

const textOf = (value: unknown): string | undefined => (typeof value === 'string' && value ? value : undefined)

/** When the person signed in, however often the tokens were renewed since. */
export function signedInAt({ access_token, user }: Session): string | undefined {
  const { amr } = readTokenClaims(access_token) ?? {}
  const moments = (Array.isArray(amr) ? amr : [])
    .map((step: { timestamp?: unknown } | null) => Number(step?.timestamp))
    .filter((moment) => moment > 0)
  // A code that was asked for after the password came later.
  return moments.length > 0 ? new Date(Math.min(...moments) * 1000).toISOString() : user.last_sign_in_at
}

/** The identity that a session of the backend's own sign-in stands for. */
export function sessionFromBackendSession(session: Session, now: Date): OmnarSession {
  const { id, email, app_metadata: app, user_metadata: person } = session.user
  return normalizeSession(
    {
      user_id: id,
      email,
      display_name: textOf(person.display_name) ?? textOf(person.full_name),
      avatar_url: textOf(person.avatar_url),
      role: textOf(app.omnar_role) ?? textOf(app.role),
      tenant_id: textOf(app.tenant_id),
      tenant_name: textOf(person.tenant_name),
      authenticated_at: signedInAt(session),
      access_token: session.access_token,
      refresh_token: session.refresh_token,
    },
    now,
  )
}

/**
 * The same with what the browser remembers of this person. The workspace last worked in comes before the backend's,
 * unless the session was made for that one.
 */
export function adoptedSession(
  session: Session,
  stored: OmnarSession | null,
  lastWorkspace: string | null,
  now: Date,
  preferBackendTenant = false,
): OmnarSession {
  const fresh = sessionFromBackendSession(session, now)
  const named = preferBackendTenant && fresh.tenant_id
  const known = stored?.user_id === fresh.user_id ? stored : null
  const hasName = fresh.display_name !== fresh.email
  return {
    ...fresh,
    display_name: hasName ? fresh.display_name : known?.display_name || fresh.display_name,
    avatar_url: fresh.avatar_url ?? known?.avatar_url,
    tenant_id: named || known?.tenant_id || lastWorkspace || fresh.tenant_id,
    tenant_name: fresh.tenant_name ?? known?.tenant_name,
    permissions: known?.permissions ?? [],
  }
}
