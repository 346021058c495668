import type { Tone } from '~/shared/ui/tones'
import { asContentType, sourceOf } from '~/modules/create/shortVideos/posts'
import type { CalendarSuggestion } from './calendarData'

type EntryType = 'holiday' | 'local' | 'trending' | 'ai-suggested' | 'user-idea' | 'scheduled'

/** One line of a day: a post, or an occasion that could become one. */
export type CalendarEntry = {
  suggestionId?: string
  title: string
  type: EntryType
  date: string
  tone: Tone
  /** It is to be recorded that day, and posted on another. */
  isRecording?: boolean
  isShared?: boolean
  /** A picture or a carousel that is still to be made. */
  isForPictures?: boolean
  /** Proposed, and nobody has taken it up. */
  isProposal?: boolean
}

const types: Record<string, EntryType> = { holiday: 'holiday', local: 'local', trending: 'trending', user: 'user-idea' }

/** Posts stand on the day on which they go out, and on the day by which they are recorded. Ideas of past days are over. */
export function entriesOfPosts(posts: CalendarSuggestion[], today: string): CalendarEntry[] {
  return posts
    .filter(({ is_proposal, scheduled_date }) => !is_proposal || (scheduled_date ?? '') >= today)
    .flatMap((post) => {
      const { id, headline, content_type, scheduled_date, record_by_date, source_type, status, is_proposal } = post
      const type = types[source_type] ?? (is_proposal ? 'ai-suggested' : 'scheduled')
      const entry = {
        suggestionId: id,
        title: headline,
        type,
        tone: status === 'shared' ? ('green' as const) : sourceOf(source_type).tone,
        isShared: status === 'shared',
        isForPictures: status !== 'shared' && asContentType(content_type) !== 'video',
        isProposal: is_proposal,
      }
      return [
        ...(scheduled_date ? [{ ...entry, date: scheduled_date }] : []),
        ...(record_by_date && record_by_date !== scheduled_date
          ? [{ ...entry, date: record_by_date, isRecording: true }]
          : []),
      ]
    })
}

export const eventTypes: Record<EntryType, 'holiday' | 'local' | 'trending' | 'ai'> = {
  holiday: 'holiday',
  local: 'local',
  trending: 'trending',
  'ai-suggested': 'ai',
  'user-idea': 'ai',
  scheduled: 'ai',
}
