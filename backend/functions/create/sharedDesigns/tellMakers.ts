import type { Sql } from '~/backend/server/database/database'
import type { DesignShare } from './openShare'

type Answer = {
  type: string
  priority?: string
  deed: string
  message?: string | null
  key: string
  /** The thread to which the news leads. */
  commentId?: string
}

/** Tells who made a design, and who made the link to it, what a visitor answered. */
export async function tellMakers(
  sql: Sql,
  { id, design_id }: DesignShare,
  visitor: { author_name: string; user_id?: string | null },
  { type, priority = 'normal', deed, message, key, commentId }: Answer,
): Promise<void> {
  await sql.query(
    `insert into notifications (workspace_id, user_id, source_user_id, type, priority, title, message, link, dedupe_key, related_entity_type,
       related_entity_id)
     select p.workspace_id, maker, $3, $4, $5, $6 || ' ' || p.name, $7,
       '/create/' || case p.kind when 'document' then 'document-editor' else 'editor' end || '?design=' || p.id
         || coalesce('&comment=' || $9::text, ''), $8, internal.kind_of_project(p.id), p.id
     from studio_projects p join design_share_links l on l.id = $2,
       lateral (select p.created_by as maker union select l.created_by) makers
     where p.id = $1 and maker is not null and maker is distinct from $3::uuid
     on conflict do nothing`,
    [
      design_id,
      id,
      visitor.user_id ?? null,
      type,
      priority,
      `${visitor.author_name} ${deed}`,
      message || null,
      `${type}:${key}`,
      commentId ?? null,
    ],
  )
}
