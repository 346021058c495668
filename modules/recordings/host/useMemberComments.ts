import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { Draft } from '~/modules/recordings/services/film/useCommentForm'
import { plainComment, type Recording } from '~/modules/recordings/services/recordings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FilmComment } from '~/packages/core/recordings/film'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import { deleteRow } from '~/shared/records/changeRow'

const commentsQuery = (recordingId: string) => ({
  ...backendQuery(['social-recording-comments', recordingId], () =>
    backendClient
      .from('social_recording_comments')
      .select(
        'id, text, author_name, guest_id, user_id, avatar_url, emoji, timestamp_seconds, mentioned_user_ids, reactions, created_at',
      )
      .eq('recording_id', recordingId)
      .order('created_at')
      .limit(1000),
  ),
  select: (rows: object[]) => rows as unknown as FilmComment[],
})

/** What was said about a film, and how a colleague adds to it. */
export function useMemberComments({ id, workspace_id }: Pick<Recording, 'id' | 'workspace_id'>) {
  const { t } = useTranslation('social')
  const queryClient = useQueryClient()
  const options = commentsQuery(id)
  const { data: comments = [] } = useQuery(options)
  const onSettled = () => queryClient.invalidateQueries({ queryKey: options.queryKey })
  const meta = { failureTitle: t('failedToSave', 'Failed to save') }
  return {
    filmId: id,
    comments,
    /** Throws where it could not be stored. The database writes whose it is. */
    async post(draft: Draft): Promise<void> {
      const { text, mentioned } = plainComment(draft.text)
      const row = {
        id: draft.id,
        workspace_id,
        recording_id: id,
        text,
        emoji: draft.emoji,
        timestamp_seconds: draft.timestamp_seconds,
        mentioned_user_ids: mentioned.length > 0 ? mentioned : null,
      }
      await backendClient.from('social_recording_comments').insert(row).select('id').single().throwOnError()
      await onSettled()
      // The comment stands, whether or not anybody hears of it.
      callFunction('notify-recording-comment', { comment_id: draft.id }).catch((error: unknown) =>
        console.warn('[recordings] Nobody was told of a comment:', error),
      )
    },
    react: useMutation({
      mutationFn: async ({ commentId, emoji }: { commentId: string; emoji: string }) => {
        await backendClient.rpc('react_to_film_comment', { p_comment_id: commentId, p_emoji: emoji }).throwOnError()
      },
      onSettled,
      meta,
    }),
    remove: useMutation({
      mutationFn: (commentId: string) => deleteRow('social_recording_comments', commentId),
      onSettled,
      meta,
    }),
  }
}

export type MemberTalk = ReturnType<typeof useMemberComments>
