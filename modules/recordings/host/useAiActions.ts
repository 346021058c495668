import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import type { Recording } from '~/modules/recordings/services/recordings'
import { useRecordingChanges } from '~/modules/recordings/services/recordingsData'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFeatureFlags } from '~/packages/core/rights/useFeatureFlags'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { showToast } from '~/shared/ui/showToast'
import { type AiAction, runRecordingAiAction } from './aiActions'

/** Until it is clear that nobody writes anything down, in milliseconds. */
const patience = 4000

/**
 * What AI makes of a recording. Whatever needs the transcript has that written down first, by a job that outlives the page, and
 * goes on as soon as it is there.
 */
export function useAiActions(recording: Recording, canEdit: boolean) {
  const { t } = useTranslation('social')
  const queryClient = useQueryClient()
  const { isFeatureEnabled } = useFeatureFlags()
  const { canAccess } = useModuleAccess()
  const isOffered = useHasAi() && canAccess('ai', 'view') && isFeatureEnabled('ai.video_ai') && canEdit
  const { data: isConnected } = useQuery({ ...aiProviderQuery, enabled: isOffered })
  const { writeDown } = useRecordingChanges()
  const [waiting, setWaiting] = useState<AiAction>()
  const isWritten = Boolean(recording.transcript?.trim())
  const run = useMutation({
    mutationFn: async (action: AiAction) => {
      if (action === 'aiGenerateTranscript') showToast({ title: t('toastTranscriptReady', 'Transcript ready') })
      else await runRecordingAiAction(recording, action)
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['social-recordings'] }),
    meta: { failureTitle: t('aiActionFailed', 'AI could not do that. Try again in a moment.') },
  })
  const goOn = useEffectEvent(() => {
    if (!waiting) return
    setWaiting(undefined)
    if (isWritten) run.mutate(waiting)
  })
  const isProcessing = recording.status === 'processing'
  useEffect(() => {
    if (!waiting || isProcessing) return
    const timer = setTimeout(() => goOn(), isWritten ? 0 : patience)
    return () => clearTimeout(timer)
  }, [waiting, isProcessing, isWritten])
  return {
    isOffered,
    isConnected,
    busy: waiting ?? (run.isPending ? run.variables : undefined),
    start(action: AiAction) {
      if (isWritten) return run.mutate(action)
      writeDown.mutate(recording.id, { onSuccess: () => setWaiting(action) })
    },
  }
}
