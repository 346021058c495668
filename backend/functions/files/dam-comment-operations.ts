import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Sql } from '~/backend/server/database/database'

const id = v.pipe(v.string(), v.uuid())
const content = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(20_000))
const body = v.variant('operation', [
  v.object({ operation: v.literal('create'), asset_id: id, id: v.optional(id), content }),
  v.object({ operation: v.literal('update'), comment_id: id, content }),
  v.object({ operation: v.literal('delete'), comment_id: id }),
])
type Comment = { id: string; asset_id: string; content: string }

const mentioned = (text: string) => [...text.matchAll(/@\[[^\]\n]+\]\(([0-9a-f-]{36})\)/g)].map(([, person]) => person)

/** Tells colleagues once that a comment names them, if they can open the file. */
const tell = (sql: Sql, comment: Comment, author: string) =>
  sql.query(
    `insert into notifications (user_id, workspace_id, created_by, source_user_id, type, title, message, app_slug, link,
      related_entity_type, related_entity_id, dedupe_key)
    select m.user_id, a.workspace_id, $2, $2, 'mention', p.display_name || ' mentioned you on ' || a.name,
      left(regexp_replace($3, '@\\[([^\\]]+)\\]\\([0-9a-f-]+\\)', '@\\1', 'g'), 300), 'assets',
      '/brand/dam/files/workspace?asset=' || a.id || '&tab=comments', 'file', a.id::text, 'asset-comment:' || $1
    from assets a join profiles p on p.user_id = $2 join memberships m on m.workspace_id = a.workspace_id
    where a.id = $4 and is_live(m) and m.user_id <> $2 and m.user_id::text = any ($5)
      and (a.folder_id is null or internal.opens_folder(m.user_id, a.folder_id))
    on conflict do nothing`,
    [comment.id, author, comment.content, comment.asset_id, mentioned(comment.content)],
  )

/** What people say about files. Those who are mentioned are told. */
export default edgeFunction(async (call) => {
  const { userId } = call
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const wanted = await readBody(call.request, body)
  const [comment] = await call.asCaller((sql) => {
    switch (wanted.operation) {
      case 'create':
        return sql.query<Comment>(
          `insert into asset_comments (id, asset_id, content) values (coalesce($1, gen_random_uuid()), $2, $3) returning *`,
          [wanted.id ?? null, wanted.asset_id, wanted.content],
        )
      case 'update':
        return sql.query<Comment>('update asset_comments set content = $2 where id = $1 returning *', [
          wanted.comment_id,
          wanted.content,
        ])
      case 'delete':
        return sql.query<Comment>('delete from asset_comments where id = $1 returning *', [wanted.comment_id])
    }
  })
  if (!comment) throw new FunctionProblem(404, 'There is no such comment, or it is not yours')
  if (wanted.operation !== 'delete') await call.asService((sql) => tell(sql, comment, userId))
  return { comment }
})
