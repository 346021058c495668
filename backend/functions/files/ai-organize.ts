import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { propose } from './organize/propose'
import type { OrganizedFile, Proposal } from './organize/organized'

const questionsOfPerson = limiter(150, 60_000)

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  assetId: id,
  workspaceId: id,
  runId: v.nullish(id),
  runType: v.nullish(v.string()),
  action: v.optional(v.picklist(['analyze', 'analyze_and_apply']), 'analyze'),
})

type Found = OrganizedFile & { thumb: string | null; may_change: boolean }

/** Writes down what was proposed, in place of what still waited for an answer. */
const suggest = (
  call: FunctionCall,
  file: Found,
  { tags, folder_id, title, description }: Proposal,
  runId?: string | null,
) =>
  call.asCaller(async (sql) => {
    const details = JSON.stringify({
      suggested_title: title,
      suggested_description: description,
      run_id: runId ?? undefined,
    })
    await sql.query(`delete from ai_suggestions where asset_id = $1 and status = 'pending'`, [file.id])
    const kinds = [tags.length > 0 && ['auto_tag', tags, null], folder_id && ['folder_move', null, folder_id]].filter(
      (kind) => Array.isArray(kind),
    )
    for (const kind of kinds)
      await sql.query(
        `insert into ai_suggestions (asset_id, suggestion_type, suggested_tags, suggested_folder_id, details) values ($1, $2, $3, $4, $5)`,
        [file.id, ...kind, details],
      )
    return kinds.length
  })

/** Does it at once, and answers what changed, so that people can take it back. A title that people gave stays. */
const apply = (call: FunctionCall, workspaceId: string, file: Found, { tags, folder_id, title }: Proposal) =>
  call.asCaller(async (sql) => {
    await sql.query('select * from change_asset_tags($1, $2, $3, $4)', [workspaceId, [file.id], tags, []])
    await sql.query(
      'insert into workspace_tags (workspace_id, name) select $1, unnest($2::text[]) on conflict do nothing',
      [workspaceId, tags],
    )
    await sql.query(
      'update assets set folder_id = coalesce($2, folder_id), title = coalesce($3, title) where id = $1',
      [file.id, folder_id, title],
    )
    return {
      tags,
      title: title ?? null,
      folder: folder_id ? { before: file.folder_id, after: folder_id } : null,
    }
  })

/** Looks at one file and proposes tags, a folder and a title, or gives them to it at once. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { assetId, workspaceId, runId, action } = await readBody(call.request, body)
  const [file] = await call.asCaller((sql) =>
    sql.query<Found>(
      `select id, name, title, coalesce(tags, '{}') as tags, folder_id, metadata ->> 'thumbKey' as thumb,
         workspace_id in (select my_workspaces('assets', 'contribute')) as may_change
       from assets where id = $1 and workspace_id = $2 and state <> 'deleted'`,
      [assetId, workspaceId],
    ),
  )
  if (!file) throw new FunctionProblem(404, 'This file is no longer there')
  if (!file.may_change) throw new FunctionProblem(403, 'You may not change files here')
  if (!questionsOfPerson.take(call.userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute')
  const { source, ...proposal } = await propose(call, workspaceId, file)
  await call.asCaller((sql) =>
    sql.query(
      'insert into asset_analyses (asset_id) values ($1) on conflict (asset_id) do update set asset_id = excluded.asset_id',
      [file.id],
    ),
  )
  if (action === 'analyze') return { suggestionsCreated: await suggest(call, file, proposal, runId), source }
  return { applied: await apply(call, workspaceId, file, proposal), source }
})
