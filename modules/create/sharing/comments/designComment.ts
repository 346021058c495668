export type CommentAuthor = { id: string; name: string; email?: string; avatar?: string }

/** A comment shown over a design, with the answers to it. */
export type DesignComment = {
  id: string
  content: string
  author: CommentAuthor
  createdAt: Date
  elementId?: string
  pageId?: string
  /** In the pixels of its page; absent for a comment on the whole of it. */
  position?: { x: number; y: number }
  resolved: boolean
  pinned: boolean
  replies: DesignComment[]
  mentions: string[]
  readBy: string[]
}

export type SharedCommentRow = {
  id: string
  parent_id: string | null
  content: string
  resolved: boolean | null
  pinned: boolean | null
  user_id: string | null
  anonymous_id: string | null
  author_name: string | null
  anonymous_email?: string | null
  author_avatar_url: string | null
  created_at: string
  element_id: string | null
  page_id: string | null
  position_x: number | null
  position_y: number | null
  mentions: string[] | null
  read_by: string[] | null
}

export function commentFromSharedRow(row: SharedCommentRow, replies: DesignComment[] = []): DesignComment {
  const { position_x: x, position_y: y } = row
  return {
    id: row.id,
    content: row.content,
    author: {
      id: row.user_id ?? row.anonymous_id ?? 'anonymous',
      name: row.author_name || 'Guest',
      email: row.anonymous_email ?? undefined,
      avatar: row.author_avatar_url ?? undefined,
    },
    createdAt: new Date(row.created_at),
    elementId: row.element_id ?? undefined,
    pageId: row.page_id ?? undefined,
    position: x === null || y === null ? undefined : { x: Number(x), y: Number(y) },
    resolved: row.resolved === true,
    pinned: row.pinned === true,
    replies,
    mentions: row.mentions ?? [],
    readBy: row.read_by ?? [],
  }
}

/** Comments with the answers below them, in the order in which they were written. */
export function threadsOf(rows: SharedCommentRow[]): DesignComment[] {
  const answers = (id: string) => rows.filter((row) => row.parent_id === id).map((row) => commentFromSharedRow(row))
  return rows.filter((row) => !row.parent_id).map((row) => commentFromSharedRow(row, answers(row.id)))
}
