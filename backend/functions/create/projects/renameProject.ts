import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { lockProject } from './projectRow'

/** Gives a project another name. Its place among the files of the workspace takes it over by itself. */
export async function renameProject({ asCaller }: FunctionCall, { id, name }: { id: string; name: string }) {
  return asCaller(async (sql) => {
    const { stored_in } = await lockProject(sql, id)
    const [renamed] = await sql.query<{ id: string; name: string; updated_at: string }>(
      `update ${stored_in} set name = $2 where id = $1 returning id, name, updated_at`,
      [id, name],
    )
    return renamed ?? { id, name }
  })
}
