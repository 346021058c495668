/*
 * Works out whether an account still has to be given a password or a name, from the user's
 * metadata and one backend call.
 */
import { useQuery } from '@tanstack/react-query'
import type { User } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'

export const hasName = ({ user_metadata: known }: User): boolean =>
  [known.full_name, known.display_name, known.name].some(Boolean)

/** What an account lacks that began with nothing but an address. */
export function useNewcomer(user: User) {
  const {
    id,
    app_metadata: { providers, needs_password },
  } = user
  const hasPassword = useQuery({
    queryKey: ['has-password', id],
    queryFn: async () => (await backendClient.rpc('current_user_has_password').throwOnError()).data,
  })
  // A missing provider list counts as email alone, while ['email', 'google'] makes this false and
  // no password is asked for.
  const comesByMail = (providers ?? ['email']).every((provider: string) => provider === 'email')
  // While the check runs or after it fails, data is undefined, so only the needs_password flag can
  // ask for one.
  return {
    isChecking: hasPassword.isPending,
    needsPassword: comesByMail && (hasPassword.data === false || needs_password === true),
    needsName: !hasName(user),
  }
}
