import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { addDays, dateOf } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'

const recentDays = 30

/** Whose cards these are, and between which instants "recent" and "soon" lie. */
export function useHomeScope() {
  const today = useToday()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  return {
    workspaceId,
    userId,
    today,
    startOfToday: dateOf(today),
    startOfTomorrow: dateOf(addDays(today, 1)),
    recently: dateOf(addDays(today, -recentDays)).toISOString(),
    soon: dateOf(addDays(today, recentDays)),
    enabled: workspaceId !== '' && userId !== '',
  }
}
