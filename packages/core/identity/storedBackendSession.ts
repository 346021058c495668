import type { Session } from '@supabase/supabase-js'
import { localText, readJson } from '~/packages/db/textStore'

/** The session that the backend client has left in the browser, read without waiting for the client. */
export function storedBackendSession(): Session | undefined {
  const sessions = localText
    .keys()
    .filter((key) => /^sb-.*-auth-token$/.test(key))
    .map((key) => readJson<Session>(localText.get(key)))
  return sessions.find((session) => session?.refresh_token)
}
