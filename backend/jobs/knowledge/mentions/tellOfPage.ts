import type { Sql } from '~/backend/server/database/database'
import { tellMentioned } from '~/backend/functions/core/mentions/tellMentioned'

type Page = { id: string; workspace_id: string; title: string | null; mentioned: Record<string, number> | null }
type Mention = { who: string; count: number; people: string[]; block_id: string; author: string; text: string }

/** Tells people that a page names them or a group of theirs, and answers how often each stands there now. */
export async function tellOfPage(sql: Sql, page: Page): Promise<Page['mentioned']> {
  const mentions = await sql.query<Mention>(
    `select m.*, array(
         select user_id from memberships where workspace_id = $2 and user_id::text = who
         union select user_id from user_group_members where workspace_id = $2 and group_id::text = who) as people
     from (
       select mark ->> 'link' as who, count(*)::int as count,
         (array_agg(b.id order by b.updated_at desc))[1] as block_id,
         (array_agg(b.written_by order by b.updated_at desc))[1] as author,
         (array_agg(b.content ->> 'text' order by b.updated_at desc))[1] as text
       from blocks b cross join jsonb_path_query(b.content, '$.marks[*] ? (@.kind == "person" || @.kind == "group")') mark
       where b.page_id = $1 and mark ? 'link' group by 1
     ) m`,
    [page.id, page.workspace_id],
  )
  for (const { who, count, people, block_id, author, text } of mentions) {
    if (count <= (page.mentioned?.[who] ?? 0)) continue
    await tellMentioned(sql, {
      workspaceId: page.workspace_id,
      author,
      kind: 'page',
      id: page.id,
      commentId: block_id,
      text,
      people,
      place: `in “${page.title || 'Untitled'}”`,
      link: `/knowledge/${page.id}`,
    })
  }
  return mentions.length > 0 ? Object.fromEntries(mentions.map(({ who, count }) => [who, count])) : null
}
