/*
 * Shows the comments on a film and ties them to its playing time. `CommentsPanel` waits until the
 * film is stored; only then does `Comments` mount and ask for them by the film's id. Choosing a
 * comment marks it in the editor's shared `comment` observable and moves the player to its second.
 */
import { useEffect, useEffectEvent } from 'react'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import { ProjectComments } from '~/modules/create/services/comments/ProjectComments'
import { useComments } from '~/modules/create/services/comments/useComments'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useShownTime } from '~/modules/videos/screen/useShownTime'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { clockText } from '~/shared/recording/clockText'
import { EmptyState } from '~/shared/ui/EmptyState'

/** What colleagues and visitors say about the film, each at its second. */
export function CommentsPanel() {
  const { t } = useTranslation('videos')
  const editor = useFilmEditor()
  const isStored = useObservable(editor.isStored)
  if (!isStored)
    return (
      <EmptyState
        size="panel"
        title={t('sharing:comments.none', 'No comments yet')}
        text={t('commentsLater', 'Add something to the video first.')}
      />
    )
  return <Comments />
}

function Comments() {
  const { id, workspaceId, isReadOnly, player, comment: open } = useFilmEditor()
  // Whole seconds, rounded down: a new comment written at 12,900 ms belongs to second 12.
  const second = Math.floor(useShownTime() / 1000)
  const selectedId = useObservable(open)
  const comments = useComments({
    id,
    workspaceId,
    kind: 'video',
    address: `/create/video-editor/editor?design=${id}`,
    canComment: Boolean(useUserId()),
    canSettle: !isReadOnly,
  })
  const select = (comment: DesignComment) => {
    open.set(comment.id)
    // A comment without a second is only marked. The test is for `undefined`, so one at second 0
    // still moves the player to the start.
    if (comment.second === undefined) return
    player.pause()
    player.seek(comment.second * 1000)
  }
  // Who comes by a notice is led to the moment of its comment.
  const asked = comments.threads.find((thread) => thread.id === selectedId)
  // An effect event sees the latest `asked` without being a dependency. Otherwise each new choice
  // or refreshed list could run the effect and pull the player back.
  const showAsked = useEffectEvent(() => asked && select(asked))
  const isRead = comments.query.isSuccess
  useEffect(() => {
    if (isRead) showAsked()
  }, [isRead])
  return (
    <ProjectComments
      comments={comments}
      placeOf={(comment) => (comment.second === undefined ? undefined : clockText(comment.second * 1000))}
      selectedId={selectedId}
      onSelect={select}
      newPlace={{ second }}
    />
  )
}
