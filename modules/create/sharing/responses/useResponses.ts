import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { insertComment, markComment } from '~/modules/create/services/comments/commentsData'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import type { SharedDesignRecord } from '~/modules/create/sharing/dialog/useShareLinks'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { responsesQuery } from './responsesData'

/** What visitors said about a design, and how its people answer. */
export function useResponses(design: SharedDesignRecord) {
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const user_id = useUserId()
  const { profile } = useProfile(user_id)
  const query = responsesQuery(design.id)
  const responses = useQuery(query)
  const refresh = () => queryClient.invalidateQueries({ queryKey: query.queryKey })

  const answering = useMutation({
    meta: { tellsFailure: true },
    mutationFn: ({ id: parent_id, content }: { id: string; content: string }) =>
      insertComment({
        id: crypto.randomUUID(),
        workspace_id,
        design_id: design.id,
        share_link_id: responses.data?.linkOf.get(parent_id) ?? null,
        parent_id,
        content,
        mentions: [],
        user_id,
        author_name: profile?.display_name ?? '',
        author_avatar_url: profile?.avatar_url ?? null,
      }),
    onSuccess: refresh,
  })
  const resolving = useMutation({
    meta: { failureTitle: t('comments.notResolved', 'The comment could not be changed') },
    mutationFn: ({ id, resolved }: DesignComment) => markComment(id, { resolved: !resolved }),
    onSuccess: refresh,
  })
  return { responses, answer: answering.mutateAsync, toggleResolved: resolving.mutate }
}
