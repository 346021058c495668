import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Approval } from './approvals'

/** What people say about an approval, the oldest first. */
const commentsQuery = (approvalId: string) =>
  backendQuery(['approval-detail-comments', approvalId], () =>
    backendClient
      .from('workflow_approval_comments')
      .select('id, content, created_by, created_at')
      .eq('approval_id', approvalId)
      .order('created_at'),
  )

/** The talk about an approval. The database tells the other side of each comment. */
export function useApprovalDetail({ id, workspace_id }: Approval) {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const comments = useQuery(commentsQuery(id))
  const addComment = useMutation({
    mutationFn: async (comment: { id: string; content: string }) => {
      const row = { ...comment, approval_id: id, workspace_id, comment_type: 'comment' }
      const { error } = await backendClient.from('workflow_approval_comments').insert(row)
      // It had arrived, though its answer was lost.
      if (error && error.code !== '23505') throw error
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['approval-detail-comments', id] }),
    meta: { failureTitle: t('approval.notCommented', 'Failed to add comment') },
  })
  return { comments, addComment }
}
