import { backendClient, currentAccessToken, refreshOmnarAccessToken } from '~/packages/db/backendClient'
import type { OmnarSession } from '~/packages/db/omnarSession'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { expiresWithin } from '~/packages/db/tokenClaims'
import { tenantOf } from './backendTokens'
import { bootstrapFailed, exchangeIdentityToken, type BootstrapResult } from './exchangeIdentity'

const tag = '[bootstrap-session]'
const nobody = 'No Omnar session available'

const personIn = (session: OmnarSession, tenantId?: string) => ({
  ...session,
  tenant_id: tenantId ?? session.tenant_id,
})

/** Turns the identity into a session of the backend whose tokens name a workspace. */
export async function bootstrapBackendSession(tenantId?: string): Promise<BootstrapResult> {
  const session = getOmnarSession()
  if (!session?.omnar_access_token || !session.user_id) return bootstrapFailed(nobody)
  const isEnding = expiresWithin(session.omnar_access_token, 60, new Date())
  const token = (isEnding && (await refreshOmnarAccessToken())) || session.omnar_access_token
  return exchangeIdentityToken(personIn(session, tenantId), token)
}

/** The same, with a second try on a renewed token. */
export async function bootstrapWithTokenRetry(tenantId?: string): Promise<BootstrapResult> {
  const session = getOmnarSession()
  if (!session?.user_id) return bootstrapFailed(nobody)
  const person = personIn(session, tenantId)
  if (session.omnar_access_token) {
    const result = await exchangeIdentityToken(person, session.omnar_access_token)
    // A new token opens no workspace that is not theirs.
    if (result.success || result.isForbidden) return result
  }
  console.warn(`${tag} Initial bootstrap failed, refreshing Omnar token...`)
  const token = await refreshOmnarAccessToken()
  if (token) return exchangeIdentityToken(person, token)
  return bootstrapFailed('Omnar session expired. Please reload the page and log in again.')
}

/** Sees to it that the backend's token names a workspace; false when it cannot. */
export async function ensureSessionTenant(tenantId?: string): Promise<boolean> {
  const named = async () => tenantOf(await currentAccessToken())
  try {
    const found = await named()
    if (!tenantId || found === tenantId) return true
    console.warn(`${tag} JWT tenant mismatch — JWT:`, found, 'expected:', tenantId)
    const result = await bootstrapWithTokenRetry(tenantId)
    if (!result.success) {
      console.error(`${tag} Re-bootstrap failed:`, result.error)
      return false
    }
    if ((await named()) === tenantId) return true
    const { error } = await backendClient.auth.refreshSession()
    if (error) console.warn(`${tag} refreshSession failed:`, error)
    return (await named()) === tenantId
  } catch (error) {
    console.warn(`${tag} ensureSessionTenant failed:`, error)
    return false
  }
}

/** Signs the backend client in with the tokens of the identity, when it has none of its own. */
export async function restoreBackendSession(): Promise<boolean> {
  try {
    if (await currentAccessToken()) return true
    const { omnar_access_token: access_token, omnar_refresh_token: refresh_token } = getOmnarSession() ?? {}
    if (!access_token || !refresh_token) return false
    const { data } = await backendClient.auth.setSession({ access_token, refresh_token })
    return data.session !== null
  } catch {
    return false
  }
}

/** Makes sure that the backend knows who is signed in. */
export async function ensureBackendSession(tenantId?: string): Promise<{ success: boolean }> {
  if (await restoreBackendSession()) return { success: true }
  return bootstrapWithTokenRetry(tenantId)
}
