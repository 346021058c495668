import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'

export type UserMenuProfile = {
  displayName: string
  email: string
  jobTitle: string
  avatarUrl: string
  /** Runs the platform. */
  isSuperAdmin: boolean
  canSeeActivityLog: boolean
  canSeeWorkspaceSettings: boolean
}

/** Who is signed in: known at once from the session, with the picture and name of the profile as soon as it is read. */
export function useUserMenuProfile(): UserMenuProfile {
  const { session } = useOmnarSession()
  const { userProfile, isOmnarAdmin: isSuperAdmin } = useOmnarContext()
  const { isAdmin, isHRAdmin } = useUserRole()
  const email = session?.email ?? ''
  const nameInSession = session?.display_name === email ? '' : session?.display_name
  return {
    displayName: userProfile?.display_name || nameInSession || email.split('@')[0] || 'User',
    email,
    jobTitle: userProfile?.job_title ?? '',
    avatarUrl: userProfile?.avatar_url || session?.avatar_url || '',
    isSuperAdmin,
    canSeeActivityLog: isAdmin || isHRAdmin || isSuperAdmin,
    canSeeWorkspaceSettings: isAdmin || isSuperAdmin,
  }
}
