import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Puts projects into the bin, and answers with those that went there. */
export async function binProjects({ asCaller }: FunctionCall, ids: string[]): Promise<{ deleted: string[] }> {
  return asCaller(async (sql) => {
    const places = await sql.query<{ stored_in: string }>(
      'select distinct stored_in from studio_projects where id = any ($1)',
      [ids],
    )
    const deleted: string[] = []
    for (const { stored_in } of places) {
      const rows = await sql.query<{ id: string }>(
        `update ${stored_in} set trashed_at = coalesce(trashed_at, now()) where id = any ($1) returning id`,
        [ids],
      )
      deleted.push(...rows.map((row) => row.id))
    }
    return { deleted }
  })
}
