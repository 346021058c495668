import * as v from 'valibot'
import { tellMentioned } from '~/backend/functions/core/mentions/tellMentioned'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Sql } from '~/backend/server/database/database'

const id = v.pipe(v.string(), v.uuid())
const content = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(20_000))
const body = v.variant('operation', [
  v.object({ operation: v.literal('create'), asset_id: id, id: v.optional(id), content }),
  v.object({ operation: v.literal('update'), comment_id: id, content }),
  v.object({ operation: v.literal('delete'), comment_id: id }),
])
type Comment = { id: string; asset_id: string; workspace_id: string; content: string }

const mentioned = (text: string) =>
  [...text.matchAll(/@\[(?:[^\]\n@]|@(?!\[))+\]\(([0-9a-f-]{36})\)/g)].flatMap(([, person]) => person ?? [])

async function tell(sql: Sql, { id: commentId, asset_id, workspace_id, content: text }: Comment, author: string) {
  const [file] = await sql.query<{ name: string }>('select name from assets where id = $1', [asset_id])
  const people = mentioned(text)
  // Whom it no longer names it calls no more.
  await sql.query('delete from notifications where dedupe_key = $1 and user_id <> all ($2)', [
    `comment:${commentId}`,
    people,
  ])
  await tellMentioned(sql, {
    workspaceId: workspace_id,
    author,
    kind: 'file',
    id: asset_id,
    commentId,
    text,
    people,
    place: `in a comment on “${file?.name}”`,
    link: `/brand/dam/files/workspace?asset=${asset_id}&tab=comments`,
  })
}

/** What people say about files. Those who are mentioned are told. */
export default edgeFunction(async (call) => {
  const { userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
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
  if (!comment) throw new FunctionProblem(404, 'The comment no longer exists, or it is not yours')
  if (wanted.operation !== 'delete') await call.asService((sql) => tell(sql, comment, userId))
  return { comment }
})
