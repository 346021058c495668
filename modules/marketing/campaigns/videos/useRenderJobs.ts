import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { clearFailedJobs, type RenderJob } from './videosData'

/** Has a video made again. */
export function useRetriggerRender() {
  const { t } = useTranslation('videoAds')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: ({ id }: Pick<RenderJob, 'id'>) => callFunction('remotion-video-render', { job_id: id }),
    onSuccess: ({ render_id }) => {
      if (render_id) showToast({ title: t('i18n.renderStarted', '🎬 Render started!') })
      else {
        const title = t('i18n.jobReQueuedRemotionLambdaNeeds', 'Job re-queued — Remotion Lambda needs configuration.')
        showToast({ kind: 'info', title, duration: 8000 })
      }
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['video-render-jobs'] }),
    meta: { failureTitle: t('notStarted', 'The video could not be started') },
  })
}

/** Clears the videos that have failed, of one campaign or of all. */
export function useClearFailedRenderJobs() {
  const { t } = useTranslation('videoAds')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async (campaignId: string | null) => {
      if (!workspaceId) throw new Error('No workspace')
      await clearFailedJobs(workspaceId, campaignId)
    },
    onSuccess: () => {
      showToast({ title: t('i18n.clearedFailedJobs', 'Cleared failed jobs') })
      const names = ['video-render-jobs', 'video-campaigns']
      return Promise.all(names.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
    },
    meta: { failureTitle: t('notCleared', 'The failed videos could not be cleared') },
  })
}
