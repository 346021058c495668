import type { Session } from '@supabase/supabase-js'
import { readTokenClaims } from '~/packages/db/tokenClaims'

/** Whether a session still lacks the code of its person's authenticator. Until then the backend shows it nothing. */
export function awaitsCode(session: Pick<Session, 'access_token' | 'user'> | null | undefined): boolean {
  const hasAuthenticator = session?.user?.factors?.some((factor) => factor.status === 'verified') ?? false
  return hasAuthenticator && readTokenClaims(session?.access_token)?.aal !== 'aal2'
}
