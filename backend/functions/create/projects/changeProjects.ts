import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { batchAnswer } from './batchAnswer'

/** What can happen to projects of every kind at once. */
export const projectActions = ['trash', 'restore', 'archive', 'unarchive'] as const
type ProjectAction = (typeof projectActions)[number]

const changes: Record<ProjectAction, string> = {
  trash: 'trashed_at = coalesce(trashed_at, now())',
  restore: 'trashed_at = null',
  archive: 'is_archived = true',
  unarchive: 'is_archived = false',
}

/** Changes projects of any kind, all in one transaction, and answers with those that the caller may change. */
export async function changeProjects({ asCaller }: FunctionCall, ids: string[], action: ProjectAction) {
  return asCaller(async (sql) => {
    const places = await sql.query<{ stored_in: string }>(
      'select distinct stored_in from studio_projects where id = any ($1)',
      [ids],
    )
    const changed: { id: string; updated_at: string }[] = []
    for (const { stored_in } of places) {
      // Films have been deleted in two ways.
      const isFilm = action === 'restore' && stored_in === 'video_projects'
      const change = `${changes[action]}${isFilm ? ', deleted_at = null' : ''}`
      const rows = await sql.query<{ id: string; updated_at: string }>(
        `update ${stored_in} set ${change} where id = any ($1) and id not in (select my_borrowed_projects())
        returning id, updated_at`,
        [ids],
      )
      changed.push(...rows)
    }
    return { ...batchAnswer(action, ids, changed), changed }
  })
}
