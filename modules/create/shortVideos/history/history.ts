import { Clapperboard, FilePen, Image, LayoutGrid, Lightbulb, Send } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { ContentSuggestion } from '~/modules/create/shortVideos/posts'
import type { StatusPill } from '~/shared/ui/StatusPills'

type Columns =
  | 'id'
  | 'headline'
  | 'caption'
  | 'hashtags'
  | 'content_type'
  | 'status'
  | 'cloud_video_url'
  | 'cloud_thumbnail_url'
  | 'updated_at'
/** A post as the history lists it. */
export type HistoryPost = Pick<ContentSuggestion, Columns> & {
  /** The name of its first picture. */
  picture: string | null
  /** Where its film has captions, their first word. */
  captioned: unknown
}

export type HistoryFilter = 'all' | 'shared' | 'draft' | 'pending' | 'video' | 'static'
export const historyFilters: (Omit<StatusPill<HistoryFilter>, 'label'> & { label: ReturnType<typeof text> })[] = [
  { value: 'all', icon: LayoutGrid, label: text('glinto:history.filter.all', 'All Posts') },
  { value: 'shared', icon: Send, tone: 'green', label: text('glinto:history.filter.shared', 'Shared') },
  { value: 'draft', icon: FilePen, tone: 'amber', label: text('glinto:history.filter.draft', 'Drafts') },
  { value: 'pending', icon: Lightbulb, tone: 'purple', label: text('glinto:history.filter.pending', 'Ideas') },
  { value: 'video', icon: Clapperboard, tone: 'blue', label: text('glinto:history.filter.video', 'Video Posts') },
  { value: 'static', icon: Image, tone: 'teal', label: text('glinto:history.filter.static', 'Image Posts') },
]

/** What became of a post: it is out, somebody has begun to make it, or it is an idea. */
export function stageOf(post: HistoryPost, filmed: ReadonlySet<string>): 'shared' | 'draft' | 'pending' {
  if (post.status === 'shared') return 'shared'
  const isBegun = post.cloud_video_url ?? post.picture ?? post.captioned ?? (filmed.has(post.id) || null)
  return isBegun === null ? 'pending' : 'draft'
}

/** The posts of each filter; `filmed` are those whose film lies in this browser alone. */
export function sortPosts(posts: HistoryPost[], filmed: ReadonlySet<string>): Record<HistoryFilter, HistoryPost[]> {
  const sorted: Record<HistoryFilter, HistoryPost[]> = {
    all: posts,
    shared: [],
    draft: [],
    pending: [],
    video: [],
    static: [],
  }
  for (const post of posts) {
    sorted[stageOf(post, filmed)].push(post)
    sorted[post.content_type === 'carousel' || post.content_type === 'static' ? 'static' : 'video'].push(post)
  }
  return sorted
}

export type DayGroup<Post> = { label: string; posts: Post[] }
type Dated = { updated_at: string | null }
type Words = { today: string; yesterday: string; language: string }

const dayStart = (time: Date) => new Date(time.getFullYear(), time.getMonth(), time.getDate())

/** Posts by the day on which they were last changed, the newest first. What has no moment counts as changed now. */
export function groupPostsByDay<Post extends Dated>(
  posts: Post[],
  { today, yesterday, language }: Words,
  now = new Date(),
): DayGroup<Post>[] {
  const days = new Map<number, Post[]>()
  for (const post of posts) {
    const start = dayStart(post.updated_at?.includes('T') ? new Date(post.updated_at) : now).getTime()
    const day = days.get(start)
    if (day) day.push(post)
    else days.set(start, [post])
  }
  const thisDay = dayStart(now)
  const before = new Date(thisDay)
  before.setDate(before.getDate() - 1)
  const nameOf = (start: number) => {
    if (start === thisDay.getTime()) return today
    if (start === before.getTime()) return yesterday
    const day = new Date(start)
    const year = day.getFullYear() === now.getFullYear() ? undefined : 'numeric'
    return day.toLocaleDateString(language, { month: 'long', day: 'numeric', year })
  }
  return [...days]
    .toSorted(([one], [other]) => other - one)
    .map(([start, grouped]) => ({ label: nameOf(start), posts: grouped }))
}

export type HistoryRow<Post> = { key: string; top: number; height: number } & ({ label: string } | { posts: Post[] })

const headHeight = 44

/** Days and their posts as rows of known places, so that only those near the window need to be drawn. */
export function rowsOfDays<Post extends { id: string }>(
  days: DayGroup<Post>[],
  columns: number,
  rowHeight: number,
): { rows: HistoryRow<Post>[]; height: number } {
  const rows: HistoryRow<Post>[] = []
  let top = 0
  for (const { label, posts } of days) {
    rows.push({ key: label, label, top, height: headHeight })
    top += headHeight
    for (let at = 0; at < posts.length; at += columns) {
      const some = posts.slice(at, at + columns)
      rows.push({ key: some[0]!.id, posts: some, top, height: rowHeight })
      top += rowHeight
    }
  }
  return { rows, height: top }
}
