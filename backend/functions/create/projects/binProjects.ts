import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

type Wanted = { ids: string[]; action: 'delete' | 'restore' }

const changes = { delete: 'trashed_at = coalesce(trashed_at, now())', restore: 'trashed_at = null' }

/** Puts projects into the bin or takes them out again, and answers with those that it could move. */
export async function binProjects({ asCaller }: FunctionCall, { ids, action }: Wanted): Promise<object> {
  return asCaller(async (sql) => {
    const places = await sql.query<{ stored_in: string }>(
      'select distinct stored_in from studio_projects where id = any ($1)',
      [ids],
    )
    const moved: { id: string; updated_at: string }[] = []
    for (const { stored_in } of places) {
      // Films have been deleted in two ways.
      const isFilm = action === 'restore' && stored_in === 'video_projects'
      const change = `${changes[action]}${isFilm ? ', deleted_at = null' : ''}`
      const rows = await sql.query<{ id: string; updated_at: string }>(
        `update ${stored_in} set ${change} where id = any ($1) returning id, updated_at`,
        [ids],
      )
      moved.push(...rows)
    }
    return { [action === 'delete' ? 'deleted' : 'restored']: moved.map(({ id }) => id), moved }
  })
}
