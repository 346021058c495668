import { Comments } from '~/modules/recordings/services/film/Comments'
import { useCommentForm } from '~/modules/recordings/services/film/useCommentForm'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Player } from '~/shared/recording/player'
import { MentionField } from '~/shared/writing/comments/MentionField'
import type { MemberTalk } from './useMemberComments'

type Props = { talk: MemberTalk; player: Player; isOwner: boolean }

/** The comments on a film, in which colleagues name each other. */
export function MemberComments({ talk, player, isOwner }: Props) {
  const { t } = useTranslation('social')
  const userId = useUserId()
  const form = useCommentForm(player, talk.filmId, talk.post)
  return (
    <Comments
      comments={talk.comments}
      player={player}
      ownId={userId}
      onReact={({ id }, emoji) => talk.react.mutate({ commentId: id, emoji })}
      onDelete={({ id }) => talk.remove.mutate(id)}
      mayDelete={({ user_id }) => isOwner || user_id === userId}
      form={form}
      field={
        <div className="rounded-md border border-input/70 bg-card">
          <MentionField
            isLine
            label={t('addComment', 'Add a comment')}
            value={form.text}
            onChange={form.type}
            onSend={() => void form.send()}
          />
        </div>
      }
    />
  )
}
