import { browserSecret } from '~/packages/core/connections/browserSecret'
import { relayNotionOAuthCode } from '~/packages/core/connections/notionAnswer'
import { hasAsked } from '~/packages/core/connections/returnPlace'
import { callFunction } from '~/packages/db/callFunction'

/** What an outside service says after a person was asked to let us in. */
export type ConnectionAnswer = { code: string; state: string } | { error: string }

export function connectionAnswerIn(query: URLSearchParams): ConnectionAnswer | undefined {
  const word = (name: string) => query.get(name) ?? ''
  // Whoever refuses is told so in our words; other reasons only the service can explain.
  if (word('error') === 'access_denied') return { error: 'access_denied' }
  if (word('error')) return { error: word('error_description') || word('error') }
  // TikTok has a name of its own for it.
  const code = word('code') || word('auth_code')
  return code ? { code, state: word('state') } : undefined
}

/** Hands the answer to the page that opened this one in a window of its own; false when there is none. */
export function tellOpener(provider: string, answer: ConnectionAnswer): boolean {
  // Notion's window may have lost the page that opened it. Where the page itself went there, it finishes by itself.
  if (provider === 'notion' && 'code' in answer && !hasAsked(answer.state)) return relayNotionOAuthCode()
  const { opener }: { opener: Window | null } = window
  if (!opener) return false
  const message =
    'error' in answer
      ? { type: 'oauth-callback-error', provider, error: answer.error }
      : { type: 'oauth-callback', provider, ...answer }
  opener.postMessage(message, location.origin)
  window.close()
  return true
}

/** Has the backend finish the connection, and answers the page from which it was begun. */
export async function finishConnection(provider: string, code: string, state: string): Promise<string> {
  // The name comes from the address, which anybody can write.
  if (!/^[a-z]+(-[a-z]+)*$/.test(provider)) throw new Error('There is no such service')
  const redirectUri = location.origin + location.pathname
  const body = { action: 'exchange-code', code, state, redirectUri, browser: browserSecret() }
  const { returnUrl } = await callFunction(`${provider}-oauth`, body)
  const url = returnUrl ? URL.parse(returnUrl, location.origin) : null
  return url?.origin === location.origin ? url.href : '/home'
}
