import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { showToast } from '~/shared/ui/showToast'
import { getBadgeDefinition } from './progress'

type Counted = Database['public']['Functions']['track_glinto_activity']['Returns'][number]

/** What one has earned. A part that can't be read stays empty. */
export const fetchGamificationData = async (userId: string) => {
  const [streak, badges, activities] = await Promise.all([
    backendClient.from('glinto_user_streaks').select().eq('user_id', userId).maybeSingle(),
    backendClient
      .from('glinto_user_badges')
      .select('badge_id, earned_at')
      .eq('user_id', userId)
      .order('earned_at', { ascending: false }),
    backendClient
      .from('glinto_user_activities')
      .select('id, activity_type, xp_earned, created_at')
      .eq('user_id', userId)
      .order('created_at', { ascending: false })
      .limit(20),
  ])
  return { streak: streak.data, badges: badges.data ?? [], recentActivities: activities.data ?? [] }
}

export const progressQuery = (userId: string) =>
  queryOptions({
    queryKey: ['glinto-progress', userId],
    queryFn: () => fetchGamificationData(userId),
    enabled: userId !== '',
  })

/** Tells of points, and of a badge that came with them. */
export function showXpGain(counted: Counted | undefined): void {
  if (!counted || counted.xp_earned === 0) return
  const { t } = translations
  const badge = getBadgeDefinition(counted.badge_id ?? '')
  showToast({
    title: t('glinto:gamifiedToast.xpEarned', '+{{count}} XP earned', { count: counted.xp_earned }),
    text: badge && t('glinto:badge.new', 'New badge: {{name}}', { name: t(badge.label.key, badge.label.english) }),
  })
}

/** Reads one's progress, and counts what one does. A failure to count never stops the work itself. */
export function useGamification() {
  const userId = useUserId()
  const queryClient = useQueryClient()
  const { data, isPending } = useQuery(progressQuery(userId))
  const refreshData = () => queryClient.invalidateQueries({ queryKey: ['glinto-progress'] })
  return {
    ...(data ?? { streak: null, badges: [], recentActivities: [] }),
    isLoading: isPending,
    refreshData,
    async trackActivity(type: string, suggestionId?: string, xp?: number): Promise<boolean> {
      const about = { p_type: type, p_suggestion_id: suggestionId, p_xp: xp }
      const { data: counted, error } = await backendClient.rpc('track_glinto_activity', about)
      if (error) return false
      showXpGain(counted[0])
      void refreshData()
      return true
    },
  }
}
