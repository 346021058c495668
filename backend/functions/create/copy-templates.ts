import * as v from 'valibot'
import { copyTemplate } from '~/backend/functions/brand/portals/copyTemplate'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { projectId } from './projects/projectRow'

const wish = v.object({
  /** The page chooses the ids of the copies: sent again, the request finds what it has made. */
  copies: v.pipe(v.array(v.object({ id: projectId, from: projectId })), v.minLength(1), v.maxLength(100)),
  workspace_id: projectId,
  collection_id: projectId,
})

/** Copies templates with their pictures into a collection, also of another workspace, where the caller keeps the templates in order. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { copies, workspace_id, collection_id } = await readBody(call.request, wish)
  const [collection, sources] = await call.asCaller(async (sql) => [
    (
      await sql.query<{ name: string }>(
        `select name from workspace_template_collections
         where id = $1 and workspace_id = $2 and workspace_id in (select my_template_workspaces())`,
        [collection_id, workspace_id],
      )
    )[0],
    await sql.query<{ id: string; status: string }>(
      'select id, status from design_templates where id = any ($1::uuid[])',
      [copies.map(({ from }) => from)],
    ),
  ])
  if (!collection) throw new FunctionProblem(403, 'You may not add templates to this collection')
  // What is not published yet is not published by being copied.
  const statuses = new Map(sources.map(({ id, status }) => [id, status === 'draft' ? 'draft' : 'published']))
  if (!copies.every(({ from }) => statuses.has(from))) throw new FunctionProblem(404, 'This template no longer exists')
  // A copy takes the place of nothing that somebody else has.
  const taken = await call.asService((sql) =>
    sql.query('select id from design_templates where id = any ($1::uuid[]) and workspace_id <> $2', [
      copies.map(({ id }) => id),
      workspace_id,
    ]),
  )
  if (taken.length > 0) throw new FunctionProblem(409, 'These copies belong to another workspace')
  for (const { id, from } of copies)
    // oxlint-disable-next-line no-await-in-loop -- each takes all of its pictures along
    await copyTemplate(call, from, { id, workspace_id }, { category: collection.name, status: statuses.get(from) })
  return { copied: copies.length }
})
