import { pageCookies, sharedCookieDomain } from '~/packages/db/cookies'
import { platformDomain } from '~/packages/db/backendSettings'
import { tabText } from '~/packages/db/textStore'

const prefix = 'omnar_app_token_'

/** Drops the tokens that single applications were given. */
export function clearAppTokens(): void {
  const domain = sharedCookieDomain(location.hostname, platformDomain)
  for (const name of pageCookies.names().filter((cookie) => cookie.startsWith(prefix))) {
    if (domain) pageCookies.set(name, '', 0, domain)
    pageCookies.set(name, '', 0)
  }
  for (const key of tabText.keys().filter((name) => name.startsWith(prefix))) tabText.remove(key)
}
