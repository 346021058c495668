import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { storedBackendSession } from '~/packages/core/identity/storedBackendSession'
import { askFirstQuestions } from '~/packages/db/firstQuestions'
import { expiresWithin } from '~/packages/db/tokenClaims'

/** What the page showed last time is on its way before the first script has arrived. */
export function askForData(): void {
  const token = hasLikelySession() && storedBackendSession()?.access_token
  if (token && !expiresWithin(token, 30, new Date())) askFirstQuestions(token)
}
