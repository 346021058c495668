import { currentAccessToken, refreshOmnarAccessToken } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { expiresWithin } from '~/packages/db/tokenClaims'
import { AIGatewayError } from './gatewayErrors'

async function backendToken(): Promise<string | null> {
  try {
    const token = await currentAccessToken()
    if (!token || !expiresWithin(token, 60, new Date())) return token
    return (await refreshOmnarAccessToken(token)) ?? token
  } catch {
    return null
  }
}

/** The token that the AI gateway takes. */
export async function getGatewayToken(): Promise<string> {
  const token = (await backendToken()) || getOmnarSession()?.omnar_access_token
  if (token) return token
  throw new AIGatewayError('No active Zorvex session. Sign in before making AI requests.', 401, 'auth_error')
}

/** Who asks and for which workspace, as far as it is known. */
export function gatewayIdentity(): Record<string, string> {
  const session = getOmnarSession()
  return {
    ...(session?.user_id && { 'x-omnar-user-id': session.user_id }),
    ...(session?.tenant_id && { 'x-omnar-tenant-id': session.tenant_id }),
  }
}
