import { useMutation, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { OmnarContext } from '~/packages/core/workspace/omnarContext'
import { callFunction } from '~/packages/db/callFunction'
import { getOmnarSession, setOmnarSession } from '~/packages/db/sessionStore'
import { profileQuery, type Profile } from './profilesData'

export type ProfileUpdates = Partial<Omit<Profile, 'user_id' | 'email'>>

/** Only fields that the record has: the context knows some of a profile, and the preferences apart. */
function merged<Known extends object>(known: Known, updates: ProfileUpdates): Known {
  return { ...known, ...Object.fromEntries(Object.entries(updates).filter(([name]) => name in known)) }
}

/** What the page knows of the person already, with the change in it. */
async function showUpdates(queryClient: QueryClient, userId: string, updates: ProfileUpdates): Promise<void> {
  const session = getOmnarSession()
  const { display_name, avatar_url } = updates
  if (session && (display_name || avatar_url)) {
    setOmnarSession({ ...session, ...(display_name && { display_name }), ...(avatar_url && { avatar_url }) })
  }
  // An answer from before the change would take it back on screen.
  await queryClient.cancelQueries({ queryKey: ['omnar-context'] })
  queryClient.setQueriesData<OmnarContext>(
    { queryKey: ['omnar-context'] },
    (context) =>
      context && {
        ...context,
        user: merged(context.user, updates),
        user_settings: merged(context.user_settings, updates),
      },
  )
  queryClient.setQueryData(profileQuery(userId).queryKey, (profile) => profile && { ...profile, ...updates })
}

/** Changes the signed-in person's own profile and preferences; the whole page follows at once. Quiet, it leaves failures to its caller. */
export function useOmnarProfileUpdate({ isQuiet = false } = {}) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const userId = useUserId()
  return useMutation({
    mutationFn: (profile_updates: ProfileUpdates) => callFunction('omnar-sdk-profile-update', { profile_updates }),
    meta: { tellsFailure: isQuiet, failureTitle: t('profile.notSaved', 'Profile update failed') },
    onSuccess: async (stored) => {
      await showUpdates(queryClient, userId, stored)
      for (const name of [
        'omnar-context',
        'omnar-settings',
        'profile',
        'profiles',
        'workspace-members',
        'setup-progress',
      ]) {
        void queryClient.invalidateQueries({ queryKey: [name] })
      }
    },
  })
}
