import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText, readJson } from '~/packages/db/textStore'
import { hasJustSignedOut } from './browserData'

/** Whether the browser may be treated as signed in, answered at once and without the server. */
export function hasLikelySession(): boolean {
  if (hasJustSignedOut(localText, new Date())) return false
  if (getOmnarSession()) return true
  return localText.keys().some((key) => {
    if (!/^sb-.*-auth-token$/.test(key)) return false
    const stored = readJson<{ refresh_token?: string }>(localText.get(key))
    return Boolean(stored?.refresh_token)
  })
}
