import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { clearFailedJobs, type RenderJob } from './videosData'

/** Starting videos again, and clearing those that have failed. */
export function useRenderJobs() {
  const { t } = useTranslation('videoAds')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = (...names: string[]) =>
    Promise.all(names.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const retrigger = useMutation({
    mutationFn: ({ id }: RenderJob) => callFunction('remotion-video-render', { job_id: id }),
    onSuccess: ({ render_id }) => {
      if (render_id) showToast({ title: t('i18n.renderStarted', '🎬 Render started!') })
      else {
        const title = t('i18n.jobReQueuedRemotionLambdaNeeds', 'Job re-queued — Remotion Lambda needs configuration.')
        showToast({ kind: 'info', title, duration: 8000 })
      }
    },
    onSettled: () => refresh('video-render-jobs'),
    meta: { failureTitle: t('notStarted', 'The video could not be started') },
  })
  const clear = useMutation({
    mutationFn: (campaignId: string | null) => clearFailedJobs(workspaceId, campaignId),
    onSuccess: () => {
      showToast({ title: t('i18n.clearedFailedJobs', 'Cleared failed jobs') })
      return refresh('video-render-jobs', 'video-campaigns')
    },
    meta: { failureTitle: t('notCleared', 'The failed videos could not be cleared') },
  })
  const done = (work: Promise<unknown>) =>
    work.then(
      () => undefined,
      () => undefined,
    )
  return {
    retrigger: (job: RenderJob) => done(retrigger.mutateAsync(job)),
    clear: (campaignId: string | null) => done(clear.mutateAsync(campaignId)),
  }
}
