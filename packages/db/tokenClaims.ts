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

/** Whether a token ends within so many seconds. One without an end counts as ended, one that cannot be read as good. */
export function expiresWithin(token: string | null | undefined, seconds: number, now: Date): boolean {
  const claims = readTokenClaims(token)
  return claims !== undefined && (claims.exp ?? 0) - now.getTime() / 1000 < seconds
}
