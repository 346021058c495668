import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Films have been deleted in two ways. */
const isBinned: Record<string, string | undefined> = { video_projects: 'coalesce(trashed_at, deleted_at) is not null' }

/**
 * Deletes projects for good that lie in the bin, and answers which ones stay as they are. The files of those that are gone
 * follow by themselves.
 */
export async function eraseProjects({ asCaller }: FunctionCall, ids: string[]) {
  return asCaller(async (sql) => {
    const places = await sql.query<{ stored_in: string }>(
      'select distinct stored_in from studio_projects where id = any ($1)',
      [ids],
    )
    const erased: string[] = []
    for (const { stored_in } of places) {
      const rows = await sql.query<{ id: string }>(
        `delete from ${stored_in} where id = any ($1) and ${isBinned[stored_in] ?? 'trashed_at is not null'}
          and not internal.is_needed($2, id) returning id`,
        [ids, stored_in],
      )
      erased.push(...rows.map(({ id }) => id))
    }
    return { erased, skipped: ids.filter((id) => !erased.includes(id)) }
  })
}
