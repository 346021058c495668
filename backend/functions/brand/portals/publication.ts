import type { Sql } from '~/backend/server/database/database'
import { nameThings, type NamedThings } from './namedThings'
import { blocksIn, readDraft, readKit, type Draft } from './readDraft'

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

const published = `
  select c.content, p.name, p.published_at::text, p.settings -> 'has_unpublished_changes' = 'true' as is_ahead
  from portal_publications c join portals p on p.id = c.portal_id where p.id = $1 and p.status = 'published' for update of c`
const wear = `update portal_publications set content = jsonb_set(content, '{kit}', $2) where portal_id = $1`

type Published = { content: Draft; name: string; published_at: string; is_ahead: boolean | null }
export const findPublished = async (sql: Sql, id: string) => (await sql.query<Published>(published, [id]))[0]

/**
 * Gives visitors a published portal in the brand as it is now, or as `kit` has it. All else stays as it was published. False
 * where it looks like that already.
 */
export async function dressPublication(sql: Sql, { portal }: Draft, kit?: Draft['kit']): Promise<boolean> {
  const next = kit ?? (await readKit(sql, portal))
  const wanted = [portal.id, JSON.stringify(next)]
  const changed = await sql.query(`${wear} and content -> 'kit' <> $2 returning id`, wanted)
  return changed.length > 0
}
