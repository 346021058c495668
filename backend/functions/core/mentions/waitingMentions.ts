import type { Sql } from '~/backend/server/database/database'
import { longestWords, type Naming, plain } from './tellMentioned'

/** Each company has so many, and so many are looked at in one go. */
const [mostInCompany, mostAtOnce] = [1000, 300]

/** Remembers which colleagues were named in a project that is closed to them, until somebody lets them in. */
export async function keepWaiting(sql: Sql, naming: Naming, people: string[]): Promise<void> {
  const { workspaceId, author, kind, id, commentId, text, place, link } = naming
  await sql.query(
    `insert into internal.waiting_mentions (workspace_id, author, kind, record_id, comment_id, words, person, place, link)
     select $1, $2, $3, $4, $5, $6, person, $7, $8 from unnest($9::uuid[]) person
     where exists (select from internal.project_ids where id = $4)
       and exists (select from memberships m where m.workspace_id = $1 and m.user_id = person)
       and ($5::uuid is null or exists (select from design_comments c where c.id = $5 and c.design_id = $4))
       and (select count(*) from internal.waiting_mentions w where w.workspace_id = $1) < $10
     on conflict do nothing`,
    [
      workspaceId,
      author,
      kind,
      id,
      commentId ?? null,
      plain(text).slice(0, longestWords),
      place,
      link,
      people,
      mostInCompany,
    ],
  )
}

type Waiting = Naming & { isThere: boolean }

/** Those who may open by now what they are named in wait no longer. Comments that were deleted since name nobody. */
export async function takeWaiting(sql: Sql): Promise<Naming[]> {
  await sql.query(`delete from internal.waiting_mentions where created_at < now() - interval '90 days'`)
  // In turn: whether somebody may open a project takes a moment to find out.
  await sql.query(
    `update internal.waiting_mentions set looked_at = now()
     where ctid = any (array(select ctid from internal.waiting_mentions order by looked_at limit $1))`,
    [mostAtOnce],
  )
  const opened = await sql.query<Waiting>(
    `delete from internal.waiting_mentions w where looked_at = now() and exists (select from internal.who_may_open(kind, record_id, array[person]))
     returning workspace_id as "workspaceId", author, kind, record_id as id, comment_id as "commentId", words as text, place, link,
       array[person] as people, comment_id is null or exists (select from design_comments c where c.id = w.comment_id) as "isThere"`,
  )
  return opened.filter(({ isThere }) => isThere)
}
