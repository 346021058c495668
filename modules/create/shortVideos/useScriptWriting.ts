import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { invokeGlintoFunction } from './coachCalls'
import type { ContentSuggestion, ContentType } from './posts'
import { takeScriptBack } from './postsData'
import { failGamifiedToast, finishGamifiedToast, startGamifiedToast } from './progress/gamifiedToast'
import { shortVideosPath, usePostInView } from './usePostInView'

type ScriptEvent = {
  eventType: 'holiday' | 'local' | 'trending' | 'ai'
  eventTitle: string
  eventDescription?: string
  contentType: ContentType
  scheduledDate: string
  /** The post that gets the script; without it there is a new one. */
  post?: ContentSuggestion
  /** Opens the recorder with it, in place of the post. */
  isForRecorder?: boolean
}
type Written = Parameters<typeof takeScriptBack>[0]

/** Has scripts written, until that is cancelled. The post opens where its person still waits for it; elsewhere a toast offers it. */
export function useScriptWriting() {
  const { t } = useTranslation('glinto')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { postId, open, record } = usePostInView()
  const isHere = useRef(true)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  const refresh = () => {
    for (const list of ['glinto-posts', 'glinto-progress']) void queryClient.invalidateQueries({ queryKey: [list] })
  }
  const takeBack = async (written: Written, before?: ContentSuggestion) => {
    const title = t('script.kept', 'The post has changed since, so it stays as it is')
    try {
      if (!(await takeScriptBack(written, before))) return showToast({ kind: 'info', title })
      if (!before && window.location.pathname === shortVideosPath)
        void navigate({ pathname: shortVideosPath, search: window.location.search }, { replace: true })
      refresh()
    } catch {
      showToast({ kind: 'error', title: t('post.notSaved', 'The post could not be saved') })
    }
  }
  const writing = useMutation({
    mutationFn: async ({ post, ...wanted }: ScriptEvent) => {
      const { isForRecorder: _, ...event } = wanted
      const request_id = crypto.randomUUID()
      let isCancelled = false
      startGamifiedToast('script-gen', () => {
        isCancelled = true
        writing.reset()
        void invokeGlintoFunction('cancel-writing', { writing_id: request_id }).catch(() => undefined)
      })
      const request = { ...event, suggestionId: post?.id, workspace_id: workspaceId, request_id }
      try {
        const answer = await invokeGlintoFunction('generate-event-script', request)
        if (!isCancelled) return answer
        // It was ready in the moment of the click.
        await takeScriptBack(answer.suggestion, post)
        refresh()
      } catch (error) {
        if (!isCancelled) throw error
      }
      return undefined
    },
    meta: { tellsFailure: true },
    onSuccess: (answer, { post, isForRecorder }) => {
      if (!answer) return
      const { suggestion, xp_earned } = answer
      refresh()
      const undo = { label: t('common:undo', 'Undo'), onClick: () => void takeBack(suggestion, post) }
      const openLater = () => {
        void navigate(shortVideosPath, { state: { post: suggestion.id } })
        finishGamifiedToast({ id: 'script-undo', xp: 0, action: undo })
      }
      const isWaiting = isHere.current
      const action = isWaiting ? undo : { label: t('common:open', 'Open'), onClick: openLater }
      finishGamifiedToast({ xp: xp_earned, action })
      if (isWaiting && isForRecorder) record(suggestion.id)
      else if (isWaiting && postId !== suggestion.id) open(suggestion.id)
    },
    onError: (_, { post }) =>
      failGamifiedToast(
        'script-gen',
        post
          ? t('script.failed', 'Failed to generate script. Try again!')
          : t('script.notWritten', 'Failed to generate script'),
      ),
  })
  return writing
}
