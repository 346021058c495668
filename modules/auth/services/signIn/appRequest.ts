import { localText, readJson, tabText } from '~/packages/db/textStore'
import type { HandedTokens } from './tokensToHandOver'

export type SamlRequest = { SAMLRequest: string; RelayState: string }

/** An application of the platform that sends its people here to sign in. */
export type AppRequest =
  /** It runs elsewhere and takes the sign-in at its callback. */
  | { kind: 'cross'; app: string; callback: string; redirect: string; saml?: SamlRequest }
  /** It only wants its people back. */
  | { kind: 'simple'; app: string; returnTo: string; isWithTokens: boolean }

/** What the address of the sign-in page asks for. A callback of this very application needs no hand-over. */
export function appRequestIn(query: URLSearchParams, origin: string): AppRequest | undefined {
  const word = (name: string) => query.get(name) ?? ''
  const callback = word('callback')
  if (callback && URL.parse(callback)?.origin !== origin) {
    const [SAMLRequest, RelayState] = [word('SAMLRequest'), word('RelayState')]
    const saml = SAMLRequest ? { SAMLRequest, RelayState } : undefined
    return { kind: 'cross', app: word('app'), callback, redirect: word('redirect'), saml }
  }
  if (callback || !word('app')) return undefined
  const returnTo = word('return_to')
  return {
    kind: 'simple',
    app: word('app'),
    returnTo,
    // Who comes back to this very application is signed in there.
    isWithTokens: ['1', 'true'].includes(word('return_with_tokens')) && URL.parse(returnTo)?.origin !== origin,
  }
}

/** Where tokens would go, if any. */
export const targetOf = (request: AppRequest): string =>
  request.kind === 'cross' ? request.callback : request.returnTo

export const takesTokens = (request: AppRequest): boolean => request.kind === 'cross' || request.isWithTokens

/** Where the person goes once signed in; tokens travel in the fragment, which no server sees. */
export function addressForApp(request: AppRequest, tokens: HandedTokens | undefined): string {
  const url = new URL(targetOf(request))
  if (!tokens || !takesTokens(request)) return url.href
  if (request.kind === 'cross' && url.pathname === '/') {
    url.pathname = '/auth/sso-callback'
    if (request.redirect) url.searchParams.set('redirect', request.redirect)
  }
  url.hash = new URLSearchParams({ ...tokens, token_type: 'bearer', type: 'sso' }).toString()
  return url.href
}

const stores = [tabText, localText]
const keys = {
  app: 'sso_redirect_app',
  callback: 'sso_callback',
  redirect: 'sso_redirect',
  saml: 'sso_saml_request',
  simpleApp: 'sso_simple_app',
  returnTo: 'sso_return_to',
  isWithTokens: 'sso_return_with_tokens',
}

export function forgetAppRequest(): void {
  for (const store of stores) Object.values(keys).forEach(store.remove)
}

/** Keeps a request while the person is at a provider or in their mail; without one, no older one may carry them off. */
export function keepAppRequest(request: AppRequest | undefined): void {
  forgetAppRequest()
  const values: [string, string][] =
    request?.kind === 'cross'
      ? [
          [keys.app, request.app],
          [keys.callback, request.callback],
          [keys.redirect, request.redirect],
          [keys.saml, request.saml ? JSON.stringify(request.saml) : ''],
        ]
      : request
        ? [
            [keys.simpleApp, request.app],
            [keys.returnTo, request.returnTo],
            [keys.isWithTokens, request.isWithTokens ? 'true' : ''],
          ]
        : []
  for (const store of stores) for (const [key, value] of values) if (value) store.set(key, value)
}

export function keptAppRequest(): AppRequest | undefined {
  const word = (key: string) => tabText.get(key) ?? localText.get(key) ?? ''
  const callback = word(keys.callback)
  const saml = readJson<SamlRequest>(word(keys.saml))
  if (callback) return { kind: 'cross', app: word(keys.app), callback, redirect: word(keys.redirect), saml }
  const app = word(keys.simpleApp)
  const isWithTokens = word(keys.isWithTokens) === 'true'
  return app ? { kind: 'simple', app, returnTo: word(keys.returnTo), isWithTokens } : undefined
}
