import { useState } from 'react'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { draftKeys } from '~/modules/create/shortVideos/drafts'
import {
  asContentType,
  readableScript,
  type ContentSuggestion,
  type ContentType,
} from '~/modules/create/shortVideos/posts'

export type NewContentIdea = {
  headline: string
  contentType: ContentType
  notes: string
  caption: string
  recordByDate: string | null
  postOnDate: string | null
  isScheduled: boolean
  notifyRecordReminder: boolean
  notifyPostReminder: boolean
}

const newIdea = (day: string | null, notes: string): NewContentIdea => ({
  headline: '',
  contentType: 'video',
  notes,
  caption: '',
  recordByDate: day,
  postOnDate: day,
  isScheduled: day !== null,
  notifyRecordReminder: true,
  notifyPostReminder: true,
})

/** Whoever plans a post for the first time wants to be reminded, until they say otherwise. */
const isUnplanned = ({ is_proposal, scheduled_date, record_by_date }: ContentSuggestion) =>
  is_proposal || (!scheduled_date && !record_by_date)

const ideaOf = (post: ContentSuggestion): NewContentIdea => ({
  headline: post.headline,
  contentType: asContentType(post.content_type),
  notes: readableScript(post.script_content ?? ''),
  caption: post.caption ?? '',
  recordByDate: post.record_by_date,
  postOnDate: post.scheduled_date,
  isScheduled: post.scheduled_date !== null || post.record_by_date !== null,
  notifyRecordReminder: post.notify_record_reminder || isUnplanned(post),
  notifyPostReminder: post.notify_post_reminder || isUnplanned(post),
})

/** The idea as columns of a post. */
export const rowOfIdea = (idea: NewContentIdea) => ({
  headline: idea.headline.trim(),
  content_type: idea.contentType,
  script_content: idea.notes.trim() || null,
  caption: idea.caption.trim() || null,
  scheduled_date: idea.isScheduled ? idea.postOnDate : null,
  record_by_date: idea.isScheduled ? idea.recordByDate : null,
  notify_record_reminder: idea.isScheduled && idea.recordByDate !== null && idea.notifyRecordReminder,
  notify_post_reminder: idea.isScheduled && idea.postOnDate !== null && idea.notifyPostReminder,
})

/** What is typed of an idea. The browser keeps it until it is saved or given up. */
export function useIdeaDraft(post: ContentSuggestion | undefined, day: string | null, notes: string) {
  const [begun] = useState(() => (post ? ideaOf(post) : newIdea(day, notes)))
  const [kept, keep, forget] = usePersistedState<{ post?: string; idea: NewContentIdea } | null>(draftKeys.own, null)
  const own = kept && kept.post === post?.id ? kept.idea : undefined
  return {
    idea: own ?? begun,
    isBegun: own !== undefined,
    forget,
    change: (changes: Partial<NewContentIdea>) =>
      keep((now) => ({
        post: post?.id,
        idea: { ...(now && now.post === post?.id ? now.idea : begun), ...changes },
      })),
  }
}
