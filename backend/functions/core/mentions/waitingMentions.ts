import type { Sql } from '~/backend/server/database/database'
import type { Naming } from './tellMentioned'

/** Remembers who was named in a project that is closed to them, until somebody lets them in. */
export async function keepWaiting(sql: Sql, naming: Naming, people: string[]): Promise<void> {
  const { workspaceId, author, kind, id, commentId, text, place, link } = naming
  await sql.query(
    `insert into internal.waiting_mentions (workspace_id, author, kind, record_id, comment_id, words, person, place, link)
     select $1, $2, $3, $4, $5, $6, person, $7, $8 from unnest($9::uuid[]) person
     where exists (select from internal.project_ids where id = $4)
     on conflict do nothing`,
    [workspaceId, author, kind, id, commentId ?? null, text, place, link, people],
  )
}

type Waiting = Naming & { isThere: boolean }

/** Those who may open by now what they are named in wait no longer. Comments that were deleted since name nobody. */
export async function takeWaiting(sql: Sql): Promise<Naming[]> {
  await sql.query(`delete from internal.waiting_mentions where created_at < now() - interval '90 days'`)
  const opened = await sql.query<Waiting>(
    `delete from internal.waiting_mentions w where exists (select from internal.who_may_open(kind, record_id, array[person]))
     returning workspace_id as "workspaceId", author, kind, record_id as id, comment_id as "commentId", words as text, place, link,
       array[person] as people, comment_id is null or exists (select from design_comments c where c.id = w.comment_id) as "isThere"`,
  )
  return opened.filter(({ isThere }) => isThere)
}
