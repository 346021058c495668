import { inAppPath } from '~/packages/core/hosts/inAppPath'
import { backendClient } from '~/packages/db/backendClient'

const kinds = ['magiclink', 'signup', 'invite', 'recovery', 'email', 'email_change'] as const

/** A link of the sign-in service itself holds a proof, and where it leads. */
async function spendMailedLink(query: URLSearchParams): Promise<void> {
  const type = kinds.find((kind) => kind === query.get('type')) ?? 'magiclink'
  const { error } = await backendClient.auth.verifyOtp({ token_hash: query.get('token') ?? '', type })
  if (error) throw error
  location.assign(inAppPath(query.get('redirect_to') ?? '/', location.origin))
}

/**
 * Completes a sign-in in this page, from a link that the shell of the phone application was opened with: a provider's
 * answer, or a mailed link.
 */
export async function handleSignInCallback(path: string, query: URLSearchParams): Promise<void> {
  // "//other.example" would be the address of a host.
  if (!/^\/(?![/\\])/.test(path)) throw new Error(`No page of ours: ${path}`)
  const { auth } = backendClient
  const rest = new URLSearchParams(query)
  const take = (name: string) => {
    const value = rest.get(name) ?? ''
    rest.delete(name)
    return value
  }
  const [code, access_token, refresh_token] = [take('code'), take('access_token'), take('refresh_token')]
  if (path === '/auth/v1/verify') return spendMailedLink(query)
  const answer = code
    ? await auth.exchangeCodeForSession(code)
    : access_token && refresh_token
      ? await auth.setSession({ access_token, refresh_token })
      : undefined
  if (answer?.error) throw answer.error
  // The page of the link greets the person, or asks for what is missing.
  location.assign(`${path}?${rest}`)
}
