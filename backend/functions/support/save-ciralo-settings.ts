import * as v from 'valibot'
import { keepKey, readKey } from '~/backend/server/connections/keptKeys'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { askCiralo } from './ciralo/askCiralo'

const word = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000))
const wish = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  enabled: v.boolean(),
  service_address: v.pipe(word, v.url(), v.startsWith('https://')),
  ciralo_project_id: v.nullable(word),
  ciralo_project_tag: v.nullable(word),
  ciralo_api_key: v.optional(word),
  webhook_secret: v.optional(word),
})

const keep = `
  insert into support_ciralo_settings (workspace_id, created_by, enabled, service_address, ciralo_project_id, ciralo_project_tag)
  values ($1, $2, $3, $4, $5, $6)
  on conflict (workspace_id) do update set enabled = excluded.enabled, service_address = excluded.service_address,
    ciralo_project_id = excluded.ciralo_project_id, ciralo_project_tag = excluded.ciralo_project_tag`

/** Connects the service that fixes errors, once it has answered. What is not typed anew stays as it is stored. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  const sent = await readBody(request, wish)
  const { workspace_id: workspaceId, enabled, service_address, ciralo_project_id, ciralo_project_tag } = sent
  const [allowed] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('support', 'manage'))`, [workspaceId]),
  )
  if (!allowed) throw new FunctionProblem(403, 'Only people who manage support can connect its services')
  const stored = await asService((sql) => readKey(sql, backend, workspaceId, 'ciralo'))
  const [isMoved] = await asService((sql) =>
    sql.query('select from support_ciralo_settings where workspace_id = $1 and service_address <> $2', [
      workspaceId,
      service_address,
    ]),
  )
  // A key that nobody can read goes nowhere else either.
  if (isMoved && !sent.ciralo_api_key) throw new FunctionProblem(422, 'Enter the API key again for the new address')
  const api_key = sent.ciralo_api_key ?? stored?.api_key
  const signing_secret = sent.webhook_secret ?? stored?.signing_secret
  if (!api_key || !signing_secret) throw new FunctionProblem(400, 'The API key or the signing secret is missing')
  if (/[^\x21-\x7e]/.test(api_key)) throw new FunctionProblem(422, 'Ciralo does not know this API key')
  if (enabled) await askCiralo(service_address, api_key)
  await asService(async (sql) => {
    await keepKey(sql, backend, { workspaceId, type: 'ciralo', fields: { signing_secret, api_key }, userId })
    await sql.query(keep, [workspaceId, userId, enabled, service_address, ciralo_project_id, ciralo_project_tag])
  })
  return { success: true }
})
