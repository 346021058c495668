import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const text = v.nullish(v.pipe(v.string(), v.maxLength(500)))
const body = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  action: v.pipe(v.string(), v.regex(/^[a-z_]+\.[a-z_]+$/), v.maxLength(80)),
  target_type: text,
  target_id: text,
  target_name: text,
  result: text,
  severity: text,
  correlation_id: text,
  metadata: v.optional(v.record(v.string(), v.unknown()), {}),
  client: text,
})

/** Files that the team shares count for Insights. */
const countDownload = `
  insert into analytics_events (workspace_id, module, entity_type, entity_id, action, source)
  select workspace_id, 'studio', 'asset', id::text, 'asset_downloaded', 'files' from assets
  where workspace_id = $1 and id = $2 and project_of_file(source_integration) is null and internal.is_open_place(folder_id)`

/** Writes down what happened to files and folders. Who did it is known from the token. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspace_id, action, target_type, target_id, target_name, ...more } = await readBody(call.request, body)
  const { metadata, ...said } = more
  // Whoever may not open the folder does not read here what lies in it.
  const [place] = await call.asCaller((sql) =>
    sql.query<{ folder_id: string | null }>(
      `select folder_id from assets where id = internal.id_in($1) union all select id from folders where id = internal.id_in($1)`,
      [target_id ?? ''],
    ),
  )
  const details = {
    folder_id: place?.folder_id,
    ...metadata,
    ...said,
    category: 'assets',
    entity_type: target_type,
    entity_id: target_id,
    entity_name: target_name,
  }
  const assetId = target_type === 'asset' && /^[0-9a-f-]{36}$/.test(target_id ?? '') ? target_id : null
  const [row] = await call.asCaller(async (sql) => {
    if (assetId && action === 'asset.downloaded') await sql.query(countDownload, [workspace_id, assetId])
    return sql.query<{ id: string }>(
      'insert into activity_log (workspace_id, action, asset_id, details) values ($1, $2, $3, $4) returning id',
      [workspace_id, action, assetId, JSON.stringify(details)],
    )
  })
  return { id: row?.id }
})
