export type HashTokens =
  | { accessToken: string; refreshToken: string; type: string }
  | { error: string; errorDescription: string }

/** What a provider or a mailed link has put into the fragment of the address. */
export function parseHashTokens(hash = globalThis.location?.hash ?? ''): HashTokens | undefined {
  const answer = new URLSearchParams(hash.replace(/^#/, ''))
  const word = (name: string) => answer.get(name) ?? ''
  if (word('error')) {
    return { error: word('error'), errorDescription: word('error_description') || word('error_code') }
  }
  const [accessToken, refreshToken] = [word('access_token'), word('refresh_token')]
  return accessToken && refreshToken ? { accessToken, refreshToken, type: word('type') || 'magiclink' } : undefined
}
