import { backendClient } from './backendClient'

/** In seconds: lists are read, and changes under way, so long before somebody begins to listen. */
const earlier = 10
/** In seconds: the backend forgets changes after a minute. */
const remembered = 50

/**
 * Those of the tables of which rows changed, in a workspace or for this person, while a page had read them and did not listen
 * yet. It began at `began`, as `performance.now()` tells time. All of them where the backend does not know.
 */
export async function changedTables<Name extends string>(
  workspaceId: string,
  tables: Name[],
  began: number,
): Promise<Name[]> {
  const p_seconds = Math.ceil((performance.now() - began) / 1000) + earlier
  if (p_seconds > remembered) return tables
  const { data } = await backendClient.rpc('recently_changed_tables', { p_workspace_id: workspaceId, p_seconds })
  return data ? tables.filter((table) => data.includes(table)) : tables
}
