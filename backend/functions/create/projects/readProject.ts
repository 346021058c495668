import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readContentFile } from './designFiles'
import { findProject, type ProjectRow } from './projectRow'

const dayLength = 24 * 3_600_000

/** Tells projects that people use from those that nobody needs any more. Once a day is enough for that. */
async function noteOpening({ asService }: FunctionCall, { id, stored_in, last_opened_at }: ProjectRow): Promise<void> {
  if (last_opened_at && Date.now() - Date.parse(last_opened_at) < dayLength) return
  await asService((sql) => sql.query(`update ${stored_in} set last_opened_at = now() where id = $1`, [id]))
}

/** For an editor that had read the project before anybody opened it. */
export async function openProject(call: FunctionCall, id: string): Promise<object> {
  await noteOpening(call, await call.asCaller((sql) => findProject(sql, id)))
  return { id }
}

/**
 * A project with its content, which lies in a file once it has been saved. The file is passed on as it is: a large design
 * would take long to read and write again. At a glance it does not count as used.
 */
export async function readProject(
  call: FunctionCall,
  as: <T>(work: (sql: Sql) => Promise<T>) => Promise<T>,
  id: string | null,
  isGlance = false,
): Promise<Response | object> {
  const project = await as(async (sql) => {
    const found = await findProject(sql, id)
    const [rights] = await sql.query<{ can_edit: boolean; can_export: boolean }>(
      'select may_edit_project($1) as can_edit, may_export_project($1) as can_export',
      [found.id],
    )
    return { ...found, ...rights }
  })
  if (!isGlance) await noteOpening(call, project)
  if (!project.content_storage_key) return project
  const content = await readContentFile(call, project, project.content_storage_key)
  // Answered without its content it would open empty, and the next save would make it so.
  if (!content) throw new FunctionProblem(500, 'The content of this project is missing')
  const row = JSON.stringify({ ...project, content: undefined, pages_json: undefined, data: undefined })
  return new Response(`${row.slice(0, -1)},"content":${content}}`, { headers: { 'content-type': 'application/json' } })
}
