import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { browserCountry } from '~/packages/core/countries'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { storedWishes, type Wishes } from './creator'
import { creatorQuery, keepCreator } from './postsData'
import { useGamification } from './progress/useGamification'

export const useCreator = () => useQuery(creatorQuery(useUserId()))

/** Keeps the first answers, with the points for them. Whoever names no country is where their company is. */
export function useFirstAnswers() {
  const { t } = useTranslation('glinto')
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { currentWorkspace } = useCurrentWorkspace()
  const { trackActivity } = useGamification()
  return useMutation({
    mutationFn: async ({ wishes }: { wishes: Wishes; xp: number }) => {
      const stored = storedWishes(wishes)
      await keepCreator({
        ...stored,
        country: stored.country ?? (countryOfWorkspace(currentWorkspace) || browserCountry() || null),
        user_id: userId,
        workspace_id: workspaceId,
        timezone: browserZone(),
        onboarded_at: new Date().toISOString(),
      })
    },
    meta: { failureTitle: t('prefs.saveFailed', 'Failed to save preferences') },
    onSuccess: async (_, { xp }) => {
      await queryClient.invalidateQueries({ queryKey: ['glinto-creator'] })
      if (xp > 0) await trackActivity('onboarding_completed', undefined, xp)
    },
  })
}
