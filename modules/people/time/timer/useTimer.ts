import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { writeSnapshot } from '~/packages/core/offline/snapshots'
import { mustWait, queueWrite } from '~/packages/core/offline/writeQueue'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'
import { timerCall, timerKey, timerOf, timerQuery, timerSnapshot, type Timer } from '~/modules/people/time/timeData'

const week = 7 * 86_400_000

/** Sends the timer as it is now in one request, or keeps it until there is a connection. Answers the one that counts. */
async function keepTimer(workspaceId: string, timer: Timer, label: string): Promise<Timer> {
  const values = timerCall(workspaceId, timer)
  if (!(await mustWait('keep_timer', [timer.id]))) {
    const { data, error, status } = await backendClient.rpc('keep_timer', values)
    if (!error) return timerOf(data)
    if (status !== 0) throw error
  }
  await queueWrite({ kind: 'call', resource: 'keep_timer', label, madeId: timer.id, values })
  return timer
}

/** The person's one timer. Whatever is changed shows at once, here and on their other devices. */
export function useTimer() {
  const { t } = useTranslation('time')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const query = useQuery(timerQuery(workspaceId, userId))
  const queryKey = timerKey(workspaceId, userId)
  const show = (timer: Timer | null) => {
    queryClient.setQueryData<Timer | null>(queryKey, timer)
    void writeSnapshot({ id: timerSnapshot(workspaceId), queryKey, data: timer, maxAge: week }).catch(() => undefined)
  }
  const keep = useMutation({
    mutationFn: (timer: Timer) => keepTimer(workspaceId, timer, t('timer', 'Timer')),
    // One after the other, as they were pressed.
    scope: { id: 'timer' },
    onMutate: async (timer) => {
      await queryClient.cancelQueries({ queryKey })
      show(timer.end_time ? null : timer)
    },
    onSuccess: async (kept, sent) => {
      if (kept.id !== sent.id) {
        show(kept)
        showToast({ kind: 'info', title: t('runsAlready', 'Your timer was running already') })
      }
      if (!sent.end_time) return
      await refresh('time_entries', 'workforce_roster_assignments')
      if (onlineMonitor.online) {
        const { askAboutIdleTimer } = await import('~/modules/people/services/askAboutIdleTimer')
        void askAboutIdleTimer(workspaceId, t)
      }
    },
    onError: () => queryClient.invalidateQueries({ queryKey }),
    meta: { failureTitle: t('notKept', 'The timer could not be saved') },
  })
  return {
    timer: query.data ?? undefined,
    isKnown: query.data !== undefined,
    keep,
    /** As it is at this moment, also for a page that is being left. */
    isRunning: (id: string) => queryClient.getQueryData<Timer | null>(queryKey)?.id === id,
  }
}
