import { comma } from '~/packages/core/languages/comma'
import type { QueryClient } from '@tanstack/react-query'
import { postMessage } from '~/modules/chat/services/postMessage'
import type { LiveActionItem } from '~/packages/core/meetings/actionItem'
import { isDay } from '~/packages/core/time/days'
import { writeDay } from '~/shared/ui/days'
import { backendClient } from '~/packages/db/backendClient'

export type NotesPage = {
  /** Made once: a second try is the same page. */
  id: string
  workspaceId: string
  meeting: { meetingId: string; title: string } | undefined
  notes: string
  title: string
  isRestricted: boolean
}

/** Keeps notes as a page of the wiki, and answers its id. */
export async function saveMeetingNotesPage(page: NotesPage): Promise<string> {
  const { id, workspaceId, meeting, notes, title, isRestricted } = page
  if (!workspaceId || !meeting) throw new Error('Missing context')
  if (!notes.trim()) throw new Error('Add notes content first')
  const { data } = await backendClient
    .rpc('save_meeting_notes', {
      p_id: id,
      p_meeting_id: meeting.meetingId,
      p_title: title,
      p_notes: notes,
      p_is_restricted: isRestricted,
    })
    .throwOnError()
  if (!data) throw new Error('page insert failed')
  return data
}

export type FollowUpMessage = { userId: string; channelId: string | null; text: string }

/** Writes to a conversation what came of a meeting. */
export async function postFollowUpMessage(queryClient: QueryClient, message: FollowUpMessage): Promise<void> {
  const { userId, channelId, text } = message
  if (!userId) throw new Error('Not signed in')
  if (!channelId) throw new Error('Pick a channel first')
  if (!text.trim()) throw new Error('Write a message first')
  await postMessage(queryClient, userId, { channelId, content: text.trim() })
}

/** What was noted during the meeting, as text to go on with. */
export function writeNotes(
  items: readonly LiveActionItem[],
  headings: { decisions: string; actions: string },
  language: string,
): string {
  const dayIn = (due: string | null) => (due && isDay(due) ? writeDay(due, language) : due)
  const list = (heading: string, isDecision: boolean) => {
    const lines = items
      .filter(({ type }) => (type === 'decision') === isDecision)
      .map(({ text, assignee, dueDate }) => {
        const more = [assignee, dayIn(dueDate)].filter(Boolean).join(comma())
        return `• ${text}${more ? ` (${more})` : ''}`
      })
    return lines.length > 0 ? [[heading, ...lines].join('\n')] : []
  }
  return [...list(headings.decisions, true), ...list(headings.actions, false)].join('\n\n')
}
