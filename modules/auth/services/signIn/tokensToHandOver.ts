import type { Tokens } from '~/packages/core/identity/backendTokens'
import { callFunction } from '~/packages/db/callFunction'

/** All that the page which receives them looks for. */
export type HandedTokens = Tokens & { expires_in: string }

/** Tokens of a sign-in of its own for another host or application, which goes on when this one ends. */
export async function tokensToHandOver(): Promise<HandedTokens> {
  const answer = await callFunction('hand-over-session', {})
  const { access_token, refresh_token, expires_in } = answer
  return { access_token, refresh_token, expires_in: String(expires_in) }
}
