import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { invokeGlintoFunction } from './coachCalls'
import type { ContentType } from './posts'
import { failGamifiedToast, finishGamifiedToast, startGamifiedToast } from './progress/gamifiedToast'
import { shortVideosPath, usePostInView } from './usePostInView'

type ScriptEvent = {
  eventType: 'holiday' | 'local' | 'trending' | 'ai'
  eventTitle: string
  eventDescription?: string
  contentType: ContentType
  scheduledDate: string
  /** The post that gets the script; without it there is a new one. */
  suggestionId?: string
}

/** Has scripts written. The post opens where its person still waits for it; elsewhere a toast offers it. */
export function useScriptWriting() {
  const { t } = useTranslation('glinto')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { postId, open } = usePostInView()
  const isHere = useRef(true)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  return useMutation({
    mutationFn: (event: ScriptEvent) => {
      startGamifiedToast('script-gen')
      return invokeGlintoFunction('generate-event-script', { ...event, workspace_id: workspaceId })
    },
    meta: { tellsFailure: true },
    onSuccess: async ({ suggestion, xp_earned }) => {
      for (const list of ['glinto-posts', 'glinto-progress']) void queryClient.invalidateQueries({ queryKey: [list] })
      const isWaiting = isHere.current
      const openLater = () => void navigate(shortVideosPath, { state: { post: suggestion.id } })
      finishGamifiedToast({ xp: xp_earned, onOpen: isWaiting ? undefined : openLater })
      if (isWaiting && postId !== suggestion.id) open(suggestion.id)
    },
    onError: () => failGamifiedToast('script-gen', t('script.failed', 'Failed to generate script. Try again!')),
  })
}
