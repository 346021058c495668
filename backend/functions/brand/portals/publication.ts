import type { Sql } from '~/backend/server/database/database'
import { nameThings, type NamedThings } from './namedThings'
import { blocksIn, readDraft, type Draft } from './readDraft'

/** A portal as visitors get it, with all that it may hand out. */
export type Publication = { content: Draft; things: NamedThings }

/** A portal as it stands now, with what the caller may hand to people outside. Run it under the caller's rules. */
export async function copyPortal(sql: Sql, id: string): Promise<Publication | undefined> {
  const content = await readDraft(sql, id)
  if (!content) return undefined
  const { portal, zones, kit } = content
  const { things } = await nameThings(sql, portal.workspace_id, kit.id, blocksIn(zones))
  return { content, things }
}

/** Visitors get this copy from now on. */
export async function keepPublication(sql: Sql, { content, things }: Publication): Promise<void> {
  await sql.query(
    `insert into portal_publications (portal_id, workspace_id, content, things) values ($1, $2, $3, $4)
     on conflict (portal_id) do update set content = excluded.content, things = excluded.things`,
    [content.portal.id, content.portal.workspace_id, JSON.stringify(content), JSON.stringify(things)],
  )
}
