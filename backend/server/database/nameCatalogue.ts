import type { Database } from './database'

/** Tells the database whose templates everybody finds, as the setting says at each start. */
export async function nameCatalogue(database: Database, workspaceId: string | undefined): Promise<void> {
  await database.query('delete from internal.catalogue where workspace_id is distinct from $1', [workspaceId ?? null])
  if (workspaceId)
    await database.query('insert into internal.catalogue values ($1) on conflict do nothing', [workspaceId])
}
