import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { batchAnswer } from './batchAnswer'

type Placed = { id: string; folder_id: string | null }
type Moved = { id: string; updated_at: string; came_from: string | null }

/**
 * Outside of folders some are open to their author alone: nobody takes one of a colleague there. Nor does anything come into a folder of a group by
 * somebody who only reads in it.
 */
const mayLeave = `(wanted.folder_id is not null and wanted.folder_id not in (select my_folders_below(2))
  or wanted.folder_id is null and internal.opens_project(auth.uid(), p.workspace_id, null, internal.stays_open(p.folder_id, p.is_for_team), p.created_by))`

/** Puts projects into folders, and answers where each came from and which ones stay where they were. */
export async function placeProjects({ asCaller }: FunctionCall, projects: Placed[]) {
  const ids = projects.map(({ id }) => id)
  return asCaller(async (sql) => {
    const places = await sql.query<{ stored_in: string }>(
      'select distinct stored_in from studio_projects where id = any ($1)',
      [ids],
    )
    const moved: Moved[] = []
    for (const { stored_in } of places) {
      const rows = await sql.query<Moved>(
        `update ${stored_in} p set folder_id = wanted.folder_id
        from jsonb_to_recordset($1::jsonb) wanted (id uuid, folder_id uuid) join ${stored_in} before using (id)
        where p.id = wanted.id and p.id not in (select my_borrowed_projects()) and ${mayLeave}
        returning p.id, p.updated_at, before.folder_id as came_from`,
        [JSON.stringify(projects)],
      )
      moved.push(...rows)
    }
    return { ...batchAnswer('move', ids, moved), moved }
  })
}
