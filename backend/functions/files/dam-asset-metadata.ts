import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  operation: v.literal('update_metadata'),
  workspace_id: id,
  asset_id: id,
  entity_type: v.optional(v.literal('asset'), 'asset'),
  name: v.optional(v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(500))),
  title: v.nullish(v.string()),
  description: v.nullish(v.string()),
  tags: v.optional(v.array(v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(100)))),
  state: v.optional(v.picklist(['draft', 'active', 'outdated', 'obsolete', 'archived'])),
  folder_id: v.nullish(id),
})

/** Changes what is said about a file: only the fields that were sent. */
export default edgeFunction(async (call) => {
  const wanted = await readBody(call.request, body)
  const { operation: _1, workspace_id, asset_id, entity_type: _2, ...fields } = wanted
  const columns = Object.keys(fields)
  if (columns.length === 0) throw new FunctionProblem(400, 'Nothing to change')
  const [asset] = await call.asCaller((sql) =>
    sql.query(
      `update assets a set ${columns.map((name) => `${name} = r.${name}`).join(', ')}
      from jsonb_populate_record(null::assets, $3) r where a.workspace_id = $1 and a.id = $2 returning a.*`,
      [workspace_id, asset_id, JSON.stringify(fields)],
    ),
  )
  if (!asset) throw new FunctionProblem(404, 'The file no longer exists, or you may not change it')
  return { asset }
})
