import { type Cookies, pageCookies, sharedCookieDomain } from './cookies'
import { platformDomain } from './backendSettings'
import { normalizeSession, type OmnarSession, type SessionInput } from './omnarSession'
import { localText, readJson, type TextStore } from './textStore'

/** Fired on the window after every change of the stored session. */
export const sessionUpdated = 'omnar-session-update'

const month = 30 * 24 * 3600
const identityCookies = ['omnar_coord', 'omnar_access', 'omnar_refresh', 'omnar_profile', 'omnar_apps']
const storedKeys = [
  'omnar_session',
  'omnar_tokens',
  'omnar_app_tokens',
  'omnar_context',
  'omnar_settings',
  'omnar_menus',
  'omnar_config',
  'omnar_workspace_role',
]

type Parts = {
  local: TextStore
  cookies: Cookies
  /** Set where the subdomains of the platform share one sign-in: the tokens then stand in cookies. */
  cookieDomain?: string
  now: () => Date
  announce: () => void
}

/** Keeps the one record of who is signed in, in memory and in the browser. */
export function createSessionStore({ local, cookies, cookieDomain, now, announce }: Parts) {
  let current: OmnarSession | null = null
  const listeners = new Set<() => void>()
  const tell = () => listeners.forEach((listener) => listener())

  const writeCookies = (session: SessionInput) => {
    const { user_id, tenant_id, role, authenticated_at, source } = session
    const { email, display_name, avatar_url, tenant_name, permissions } = session
    const write = (name: string, value: string) => cookies.set(name, value, month, cookieDomain)
    write('omnar_coord', JSON.stringify({ user_id, tenant_id, role, authenticated_at, source }))
    write('omnar_access', session.omnar_access_token ?? '')
    write('omnar_refresh', session.omnar_refresh_token ?? '')
    write('omnar_profile', JSON.stringify({ email, display_name, avatar_url, tenant_name, permissions }))
    if (appTokens(session)) write('omnar_apps', JSON.stringify(appTokens(session)))
  }

  const writeTokens = (session: SessionInput) => {
    const { omnar_access_token, omnar_refresh_token } = session
    local.set('omnar_tokens', JSON.stringify({ omnar_access_token, omnar_refresh_token }))
    if (appTokens(session)) local.set('omnar_app_tokens', JSON.stringify(appTokens(session)))
    // Left from a time when this host shared its sign-in, they would still name a region and a person.
    for (const name of cookies.names()) if (identityCookies.includes(name)) cookies.set(name, '', 0)
  }

  const persist = (session: SessionInput) => {
    if (cookieDomain) writeCookies(session)
    else writeTokens(session)
    const {
      omnar_access_token: _1,
      omnar_refresh_token: _2,
      app_access_token: _3,
      app_refresh_token: _4,
      ...record
    } = session
    if (local.set('omnar_session', JSON.stringify(record))) announce()
  }

  const readStored = (): OmnarSession | null => {
    const tokens = cookieDomain
      ? { omnar_access_token: cookies.get('omnar_access'), omnar_refresh_token: cookies.get('omnar_refresh') }
      : readJson<SessionInput>(local.get('omnar_tokens'))
    const record: SessionInput = {
      ...readJson<SessionInput>(local.get('omnar_session')),
      ...(cookieDomain && readJson<SessionInput>(cookies.get('omnar_coord') ?? null)),
      ...(cookieDomain && readJson<SessionInput>(cookies.get('omnar_profile') ?? null)),
      ...readJson<SessionInput>(cookieDomain ? (cookies.get('omnar_apps') ?? null) : local.get('omnar_app_tokens')),
      ...tokens,
    }
    const isSignedIn = record.user_id && (!cookieDomain || record.omnar_access_token)
    return isSignedIn ? normalizeSession(record, now()) : null
  }

  return {
    get: (): OmnarSession | null => (current ??= readStored()),
    set(session: SessionInput) {
      current = normalizeSession(session, now())
      const { omnar_access_token, omnar_refresh_token } = current
      persist({ ...session, omnar_access_token, omnar_refresh_token })
      tell()
    },
    clear() {
      current = null
      storedKeys.forEach(local.remove)
      tell()
    },
    /** Ends the sign-in on every subdomain. */
    clearCookies() {
      for (const name of identityCookies) {
        cookies.set(name, '', 0)
        if (cookieDomain) cookies.set(name, '', 0, cookieDomain)
      }
    },
    /** Forgets what memory holds: another tab has written. */
    reread() {
      current = null
      tell()
    },
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}

function appTokens({ app_access_token = '', app_refresh_token = '' }: SessionInput) {
  return app_access_token || app_refresh_token ? { app_access_token, app_refresh_token } : undefined
}

const store = createSessionStore({
  local: localText,
  cookies: pageCookies,
  cookieDomain: sharedCookieDomain(globalThis.location?.hostname ?? '', platformDomain),
  now: () => new Date(),
  announce: () => globalThis.window?.dispatchEvent(new CustomEvent(sessionUpdated)),
})

export const getOmnarSession = store.get
export const setOmnarSession = store.set
export const clearOmnarSession = store.clear
export const clearIdentityCookies = store.clearCookies
export const rereadOmnarSession = store.reread
export const onSessionChange = store.subscribe
