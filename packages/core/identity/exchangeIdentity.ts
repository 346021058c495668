import { backendClient } from '~/packages/db/backendClient'
import { backendAddress, functionsAddress, identityAppId } from '~/packages/db/backendSettings'
import { errorMessageOf } from '~/packages/db/backendError'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import type { OmnarSession } from '~/packages/db/omnarSession'
import { applyRegionHeader } from '~/packages/db/routingRegion'
import { localText } from '~/packages/db/textStore'
import { findTokens, sessionFromTokens, type ExchangeAnswer, type Tokens } from './backendTokens'

export type BootstrapResult =
  | { success: true; accessToken: string; refreshToken: string; omnarRole?: string }
  | { success: false; error: string; isForbidden?: true }

export const bootstrapFailed = (error: string): BootstrapResult => ({ success: false, error })

type Person = Pick<OmnarSession, 'user_id' | 'email' | 'display_name' | 'avatar_url'> & { tenant_id: string }

async function post(name: string, token: string, userId: string, body: object) {
  const headers = applyRegionHeader({ ...edgeFunctionHeaders(token), 'x-omnar-user-id': userId })
  const answer = await fetch(`${functionsAddress}/${name}`, { method: 'POST', headers, body: JSON.stringify(body) })
  return { answer, content: (await answer.json().catch(() => ({}))) as ExchangeAnswer }
}

/** Gets tokens of the backend for an identity token, and signs the backend client in with them. */
export async function exchangeIdentityToken(person: Person, token: string): Promise<BootstrapResult> {
  const { user_id, email, display_name, avatar_url, tenant_id } = person
  const asked = { omnar_user_id: user_id, email, display_name, tenant_id }
  try {
    const body = { ...asked, avatar_url, target_app_id: identityAppId }
    const { answer, content } = await post('omnar-sso-bootstrap', token, user_id, body)
    const refusal = textOf(content.error) || `Bootstrap failed (${answer.status})`
    if (answer.status === 403) return { success: false, error: refusal, isForbidden: true }
    if (!answer.ok) return bootstrapFailed(refusal)
    if (content.error) return bootstrapFailed(textOf(content.error))
    const tokens = findTokens(content)
    if (tokens) return await installBackendSession(tokens, email, content.omnar_role)

    console.warn(
      '[bootstrap-session] omnar-sso-bootstrap returned null/empty tokens — falling back to session-exchange',
    )
    const second = await post('session-exchange', token, user_id, { ...asked, omnar_access_token: token })
    const exchanged = second.answer.ok ? findTokens(second.content) : undefined
    if (exchanged) return await installBackendSession(exchanged, email, second.content.omnar_role)
    return bootstrapFailed(textOf(second.content.error) || `session-exchange failed (${second.answer.status})`)
  } catch (error) {
    return bootstrapFailed(errorMessageOf(error, 'Bootstrap request failed'))
  }
}

const textOf = (error: unknown): string => (typeof error === 'string' ? error : error ? JSON.stringify(error) : '')

/** Signs the backend client in. Tokens that it refuses are left where it looks for them at the next request. */
export async function installBackendSession(
  tokens: Tokens,
  email: string,
  omnarRole?: string,
): Promise<BootstrapResult> {
  const installed = {
    success: true,
    accessToken: tokens.access_token,
    refreshToken: tokens.refresh_token,
    omnarRole,
  } as const
  const { data } = await backendClient.auth.setSession(tokens)
  if (data.session) return installed
  const key = `sb-${new URL(backendAddress).hostname.split('.')[0]}-auth-token`
  const isKept = localText.set(key, JSON.stringify(sessionFromTokens(tokens, email, new Date())))
  if (isKept) return installed
  console.warn('[bootstrap-session] localStorage write failed:', key)
  return bootstrapFailed('The browser did not keep the session')
}
