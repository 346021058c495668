/** Keeps the tokens of a single sign-on before the backend client takes them out of the address. */
export function captureSignOnTokens(): void {
  if (!location.hash.includes('access_token')) return
  const answer = new URLSearchParams(location.hash.slice(1))
  const access_token = answer.get('access_token')
  const refresh_token = answer.get('refresh_token')
  if (access_token && refresh_token) window.__sso_hash_tokens = { access_token, refresh_token }
}
