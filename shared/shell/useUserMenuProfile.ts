import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'

/** Who is signed in: known at once from the session, with the picture and name of the profile as soon as it is read. */
export function useUserMenuProfile() {
  const { session } = useOmnarSession()
  const { userProfile } = useOmnarContext()
  const email = session?.email ?? ''
  const nameInSession = session?.display_name === email ? '' : session?.display_name
  return {
    displayName: userProfile?.display_name || nameInSession || email.split('@')[0] || 'User',
    email,
    avatarUrl: userProfile?.avatar_url || session?.avatar_url || '',
  }
}
