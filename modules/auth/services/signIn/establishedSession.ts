import type { Session } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'

/** The session that a sign-in has just made, renewed once where it is missing; null when the browser has none. */
export async function establishedSession(): Promise<Session | null> {
  const { data } = await backendClient.auth.getSession()
  if (data.session) return data.session
  const renewed = await backendClient.auth.refreshSession()
  return renewed.data.session
}
