import { readTokenClaims } from '~/packages/db/tokenClaims'

export type Tokens = { access_token: string; refresh_token: string }

/** What a service that exchanges tokens answers; older ones put the tokens one level deeper. */
export type ExchangeAnswer = Partial<Tokens> & {
  session?: Partial<Tokens>
  token?: Partial<Tokens>
  omnar_role?: string
  error?: unknown
}

export function findTokens({ session, token, ...answer }: ExchangeAnswer): Tokens | undefined {
  const access_token = answer.access_token || session?.access_token || token?.access_token
  const refresh_token = answer.refresh_token || session?.refresh_token || token?.refresh_token
  return access_token && refresh_token ? { access_token, refresh_token } : undefined
}

/** The workspace that a backend token names. */
export function tenantOf(accessToken: string | null | undefined): string | undefined {
  const claims = readTokenClaims(accessToken)
  const tenant = claims?.app_metadata?.tenant_id || claims?.user_metadata?.tenant_id
  return typeof tenant === 'string' ? tenant : undefined
}

/** A session as the backend client stores it, made from the tokens alone. */
export function sessionFromTokens(tokens: Tokens, email: string, now: Date) {
  const claims = readTokenClaims(tokens.access_token)
  const expires_at = claims?.exp ?? 0
  const moment = now.toISOString()
  return {
    ...tokens,
    token_type: 'bearer',
    expires_at,
    expires_in: expires_at - Math.floor(now.getTime() / 1000),
    user: {
      id: claims?.sub,
      aud: claims?.aud || 'authenticated',
      role: claims?.role || 'authenticated',
      email: claims?.email || email,
      email_confirmed_at: moment,
      app_metadata: claims?.app_metadata ?? {},
      user_metadata: claims?.user_metadata ?? {},
      created_at: moment,
      updated_at: moment,
    },
  }
}
