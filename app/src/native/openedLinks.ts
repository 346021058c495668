import { handleSignInCallback } from '~/modules/auth/services/handleSignInCallback'
import { buildSettings } from '~/packages/core/buildSettings'
import { isAppOrigin } from '~/packages/core/hosts/toInAppPath'
import { openFromPhone } from './openFromPhone'

/** Where providers and the sign-in service lead back to, and the links that the service itself mails. */
const signIn = /^\/((auth\/)?callback|auth\/v1\/verify)$/

/** Links by the scheme of the application have no host: what looks like one is the beginning of the path. */
function withHost(link: string): string {
  const scheme = `${buildSettings.appScheme}:`
  return link.startsWith(scheme) ? `${location.origin}/${link.slice(scheme.length).replace(/^\/+/, '')}` : link
}

/** The sign-in that a link brings; undefined for links to all other pages. */
export function signInOf(link: string): { path: string; query: URLSearchParams } | undefined {
  const url = URL.parse(withHost(link))
  if (!url || !isAppOrigin(url.origin) || !signIn.test(url.pathname)) return undefined
  // Tokens stand behind the "#", where no server reads them.
  const query = new URLSearchParams([...url.searchParams, ...new URLSearchParams(url.hash.slice(1))])
  return { path: url.pathname, query }
}

export async function followOpenedLink(opened: string): Promise<void> {
  if (!URL.canParse(opened)) return console.warn('[auth-url-open] received empty / unparseable url:', opened)
  const found = signInOf(opened)
  if (!found) return openFromPhone(withHost(opened))
  try {
    await handleSignInCallback(found.path, found.query)
  } catch (error) {
    console.warn('[auth-url-open] handler failed:', error)
    // The page for it says why, and offers another way in.
    const error_description = error instanceof Error ? error.message : String(error)
    location.assign(`/auth/callback#${new URLSearchParams({ error: 'access_denied', error_description })}`)
  }
}
