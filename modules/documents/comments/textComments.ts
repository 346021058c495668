import type { CommentRow } from '~/modules/create/services/comments/commentsData'
import { type DesignComment, threadsOf, toDesignComment } from '~/modules/create/services/comments/designComment'
import type { TextComment } from '~/modules/exchange/services/writing/snapshot'
import { splitMentions } from '~/shared/writing/comments/mentions'

const saidIn = ({ content, author, createdAt }: DesignComment) => ({
  text: splitMentions(content)
    .map((piece) => (typeof piece === 'string' ? piece : `@${piece.name}`))
    .join(''),
  author: author.name,
  date: createdAt.toISOString(),
})

/** The comments on a document as files of other programs have them. */
export function textComments(rows: CommentRow[]): TextComment[] {
  const profiles = new Map(rows.flatMap((row) => (row.user_id && row.profile ? [[row.user_id, row.profile]] : [])))
  return threadsOf(rows, (row, replies) => toDesignComment(row, profiles, replies)).map((thread) => ({
    ...saidIn(thread),
    passageId: thread.elementId ?? '',
    isResolved: thread.resolved,
    replies: thread.replies.map(saidIn),
  }))
}
