import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import type { ShareAccess } from '~/shared/sharing/openShare'
import { callShared, feedbackKey, feedbackQuery, type ScreenReaction } from './sharedDesignData'
import type { ViewerIdentity } from './useViewerIdentity'

export type NewComment = {
  content: string
  parent_id?: string
  page_id?: string
  position?: { x: number; y: number }
  pageSize?: { width: number; height: number }
  at_second?: number | null
}

const noComments: DesignComment[] = []
const noReactions: ScreenReaction[] = []

/** What visitors of the link say about the design, and how this one joins in. */
export function useSharedFeedback(access: ShareAccess, identity: ViewerIdentity) {
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  const feedback = useQuery(feedbackQuery(access, identity.isAnonymous ? identity.id : undefined))
  const readAgain = () => queryClient.invalidateQueries({ queryKey: feedbackKey(access) })
  const visitor = (name = identity.name) =>
    identity.isAnonymous ? { author_name: name, anonymous_id: identity.id } : {}

  const comment = useMutation({
    meta: { tellsFailure: true },
    mutationFn: ({ position, pageSize, name, ...said }: NewComment & { id: string; name?: string }) =>
      callShared('post-shared-design-comment', {
        ...access,
        ...visitor(name),
        ...said,
        position_x: position?.x,
        position_y: position?.y,
        page_width: pageSize?.width,
        page_height: pageSize?.height,
      }),
    onSuccess: readAgain,
  })
  const react = useMutation({
    meta: { failureTitle: t('reactions.notSent', 'Your reaction was not sent') },
    mutationFn: (reaction: { page_id: string; emoji: string; isOn: boolean }) =>
      callShared('post-shared-design-reaction', { ...access, ...visitor(), ...reaction }),
    onSettled: readAgain,
  })
  return {
    comments: feedback.data?.comments ?? noComments,
    reactions: feedback.data?.reactions ?? noReactions,
    refusal: feedback.error,
    readAgain,
    addComment: comment.mutateAsync,
    toggleReaction: react.mutate,
  }
}
