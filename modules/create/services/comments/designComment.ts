import { mentionedIn } from '~/shared/writing/comments/mentions'

export type CommentAuthor = { id: string; name: string; email?: string; avatar?: string }

type Size = { width: number; height: number }

/** A comment on a project, with the answers to it. */
export type DesignComment = {
  id: string
  content: string
  author: CommentAuthor
  createdAt: Date
  elementId?: string
  pageId?: string
  /** In the pixels of its page; absent for a comment on the whole of it. */
  position?: { x: number; y: number }
  /** As large as that page was then. */
  pageSize?: Size
  /** Of a film. */
  second?: number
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
  page_width: number | null
  page_height: number | null
  at_second?: number | null
  mentions: string[] | null
  read_by: string[] | null
}

/** What is said of a comment whoever wrote it. */
function commentFromRow(row: SharedCommentRow, author: CommentAuthor, replies: DesignComment[]): DesignComment {
  const { position_x: x, position_y: y, page_width: width, page_height: height } = row
  return {
    id: row.id,
    content: row.content,
    author,
    createdAt: new Date(row.created_at),
    elementId: row.element_id ?? undefined,
    pageId: row.page_id ?? undefined,
    position: x === null || y === null ? undefined : { x: Number(x), y: Number(y) },
    pageSize: width && height ? { width: Number(width), height: Number(height) } : undefined,
    second: row.at_second ?? undefined,
    resolved: row.resolved === true,
    pinned: row.pinned === true,
    replies,
    mentions: row.mentions ?? [],
    readBy: row.read_by ?? [],
  }
}

/** As visitors see it, who know of its author what the comment itself says. */
export function commentFromSharedRow(row: SharedCommentRow, replies: DesignComment[] = []): DesignComment {
  const author = {
    id: row.user_id ?? row.anonymous_id ?? 'anonymous',
    name: row.author_name || 'Guest',
    email: row.anonymous_email ?? undefined,
    avatar: row.author_avatar_url ?? undefined,
  }
  return commentFromRow(row, author, replies)
}

export type CommentProfile = { display_name: string | null; email: string | null; avatar_url: string | null }
type Profiles = Map<string, CommentProfile>
type CurrentUser = { id: string; full_name?: string | null }

/** As colleagues see it, by the name that its author has today. */
export function toDesignComment(
  row: SharedCommentRow,
  profiles: Profiles,
  replies: DesignComment[] = [],
  currentUser?: CurrentUser,
): DesignComment {
  const profile = profiles.get(row.user_id ?? '')
  const ownName = row.user_id && row.user_id === currentUser?.id ? currentUser.full_name : undefined
  const email = profile?.email ?? row.anonymous_email ?? undefined
  const author = {
    id: row.user_id ?? row.anonymous_id ?? 'anonymous',
    name: profile?.display_name || ownName || row.author_name || email?.split('@')[0] || 'Anonymous',
    email,
    avatar: profile?.avatar_url ?? row.author_avatar_url ?? undefined,
  }
  return commentFromRow(row, author, replies)
}

type Build = (row: SharedCommentRow, replies?: DesignComment[]) => DesignComment

/** Comments with the answers below them, in the order in which they were written. */
export function threadsOf(rows: SharedCommentRow[], build: Build = commentFromSharedRow): DesignComment[] {
  const answers = new Map<string, DesignComment[]>()
  for (const row of rows) {
    if (row.parent_id) answers.set(row.parent_id, [...(answers.get(row.parent_id) ?? []), build(row)])
  }
  return rows.filter((row) => !row.parent_id).map((row) => build(row, answers.get(row.id)))
}

/** A comment on a spot of a page that has got another size since, at that spot. */
export function movedWith<Comment extends DesignComment>(comment: Comment, page: Size | undefined): Comment {
  const { position, pageSize } = comment
  if (!position || !pageSize || !page) return comment
  const { width, height } = pageSize
  return { ...comment, position: { x: (position.x * page.width) / width, y: (position.y * page.height) / height } }
}

/** Whether a person has still to read something in a thread. */
export const isUnread = (thread: DesignComment, userId: string): boolean =>
  [thread, ...thread.replies].some(({ author, readBy }) => author.id !== userId && !readBy.includes(userId))

export const mentionedIds = (content: string): string[] => [
  ...new Set(mentionedIn(content).map(({ userId }) => userId)),
]

/** Who took part, each once, in the order in which they first said something. */
export function peopleIn(comments: DesignComment[]): { id: string; name: string; url?: string }[] {
  const people = new Map<string, { id: string; name: string; url?: string }>()
  for (const { author, replies } of comments) {
    for (const { id, name, email = '', avatar } of [author, ...replies.map((reply) => reply.author)])
      if (!people.has(id)) people.set(id, { id, name: name || email, url: avatar })
  }
  return Array.from(people.values())
}
