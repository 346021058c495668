import type { Sql } from '~/backend/server/database/database'
import { designForm } from '~/packages/core/designs/sharedDesign'

export type SharedLog = {
  workspace_id: string
  /** The stored version; 0 before the first save. */
  version: number
  /** The log that goes on from it, if people have written together since. */
  log: string | null
}

/** Undefined for whoever may not open the project. */
export async function findSharedLog(sql: Sql, projectId: string): Promise<SharedLog | undefined> {
  const [found] = await sql.query<SharedLog>(
    `select p.workspace_id, coalesce(p.current_version, 0) as version, (
       select log from design_shared_updates where design_id = p.id and version = coalesce(p.current_version, 0) limit 1) as log
     from studio_projects p where p.id = $1`,
    [projectId],
  )
  return found
}

/**
 * A log of a design that pages of an older release began goes on under a name with the newer form. Those pages no longer write in it:
 * they hear that the design was saved somewhere else.
 */
export const renewForm = (sql: Sql, designId: string) =>
  sql.query(
    `update design_shared_updates set log = log || ' ' || $2 where design_id = $1 and log not like '% %'
       and exists (select from workspace_design_projects where id = $1)`,
    [designId, designForm],
  )
