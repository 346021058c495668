import { backendClient } from '~/packages/db/backendClient'

type Naming = {
  workspaceId: string
  /** As the search names it: "task". */
  entityType: string
  entityId: string
  /** "task" */
  entityLabel: string
  /** Its title. */
  entityName?: string
  commentId: string
  commentHtml: string
  mentions?: { userId: string }[]
  /** A page of our own. */
  targetUrl: string
}

/**
 * Tells colleagues that a comment names them, by mail too where they want that. It never fails the comment; who wrote it, and
 * who may hear of it, the backend knows.
 */
export async function notifyEntityMentions({ mentions = [], ...naming }: Naming): Promise<void> {
  const mentioned_user_ids = [...new Set(mentions.map(({ userId }) => userId))]
  if (mentioned_user_ids.length === 0) return
  const body = {
    workspace_id: naming.workspaceId,
    entity_type: naming.entityType,
    entity_id: naming.entityId,
    entity_label: naming.entityLabel,
    entity_name: naming.entityName?.slice(0, 300),
    comment_id: naming.commentId,
    comment_html: naming.commentHtml,
    mentioned_user_ids,
    target_url: naming.targetUrl,
  }
  const { error } = await backendClient.functions.invoke('notify-comment-mentions', { body })
  if (error) console.warn('Colleagues could not be told of a comment:', error)
}
