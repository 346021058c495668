import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useToday } from '~/shared/ui/useToday'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { storedWishes, type Wishes } from './creator'
import { creatorQuery, keepCreator, todaysPostsQuery } from './postsData'
import { useGamification } from './progress/useGamification'

export const useCreator = () => useQuery(creatorQuery(useUserId()))

/** Keeps the first answers, with the points for them, and has the first ideas written at once. */
export function useFirstAnswers() {
  const { t } = useTranslation('glinto')
  const [userId, workspaceId, day] = [useUserId(), useWorkspaceId(), useToday()]
  const queryClient = useQueryClient()
  const { trackActivity } = useGamification()
  return useMutation({
    mutationFn: async ({ wishes }: { wishes: Wishes; xp: number }) => {
      await keepCreator({
        ...storedWishes(wishes),
        user_id: userId,
        timezone: browserZone(),
        onboarded_at: new Date().toISOString(),
      })
    },
    meta: { failureTitle: t('prefs.saveFailed', 'Failed to save preferences') },
    onSuccess: async (_, { xp }) => {
      void queryClient.prefetchQuery(todaysPostsQuery(userId, workspaceId, day))
      await queryClient.invalidateQueries({ queryKey: ['glinto-creator'] })
      if (xp > 0) await trackActivity('onboarding_completed', undefined, xp)
    },
  })
}
