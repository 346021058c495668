export type TokenClaims = {
  sub?: string
  email?: string
  /** Seconds since 1970. */
  exp?: number
  app_metadata?: Record<string, unknown>
  user_metadata?: Record<string, unknown>
  [name: string]: unknown
}

/** What a token says. Its signature is for the server to check. */
export function readTokenClaims(token: string | null | undefined): TokenClaims | undefined {
  try {
    const text = atob((token?.split('.')[1] ?? '').replace(/-/g, '+').replace(/_/g, '/'))
    const claims: TokenClaims | null = JSON.parse(
      new TextDecoder().decode(Uint8Array.from(text, (sign) => sign.charCodeAt(0))),
    )
    return claims ?? undefined
  } catch {
    return undefined
  }
}
