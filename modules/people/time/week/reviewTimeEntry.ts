import { callFunction } from '~/packages/db/callFunction'

type Entry = {
  workspaceId: string
  description: string
  durationMinutes: number
  projectName?: string
  tags?: string[]
}
export type TimeEntryReview = { score: number; sufficient: boolean; feedback: string; suggestions: string[] }

/** How well the words of an entry tell what was done; undefined without an AI, and where it fails. */
export async function reviewTimeEntry(entry: Entry): Promise<TimeEntryReview | undefined> {
  const description = entry.description.trim()
  if (!entry.workspaceId || !description) return undefined
  const body = {
    workspace_id: entry.workspaceId,
    description,
    duration_minutes: entry.durationMinutes,
    project_name: entry.projectName,
    tags: entry.tags ?? [],
  }
  try {
    const answer = await callFunction('review-time-entry', body)
    if (!answer.reviewed || typeof answer.score !== 'number') return undefined
    const { score, sufficient, feedback, suggestions } = answer
    return {
      score,
      sufficient: Boolean(sufficient),
      feedback: feedback ?? '',
      suggestions: (suggestions ?? []).slice(0, 3),
    }
  } catch {
    return undefined
  }
}
