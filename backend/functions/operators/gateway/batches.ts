import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { checkRequest, longestAnswer, modelFor } from '~/backend/functions/core/ai/models'
import { FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { defaultModel } from '~/packages/core/ai/chatStyles'
import type { GatewayCall } from './asker'

const one = v.looseObject({
  custom_id: v.pipe(v.string(), v.nonEmpty(), v.maxLength(200)),
  messages: v.pipe(
    v.array(v.object({ role: v.picklist(['system', 'user', 'assistant']), content: v.string() })),
    v.minLength(1),
  ),
})
const batch = v.object({
  model: v.optional(v.pipe(v.string(), v.maxLength(200)), defaultModel),
  requests: v.pipe(
    v.array(one),
    v.minLength(1, 'Add at least one request'),
    v.maxLength(1000, 'A batch holds at most 1000 requests'),
  ),
  completion_window: v.optional(v.picklist(['1h', '24h']), '24h'),
  max_tokens: v.optional(
    v.pipe(
      v.number(),
      v.transform((most) => (most >= 1 ? Math.min(Math.floor(most), longestAnswer) : longestAnswer)),
    ),
    4096,
  ),
})

const shown = `id, created_at, model, status, request_count, completed_count, failed_count, finished_at, expires_at`
/** Only whoever has sent a batch sees it: it holds what they wrote. */
const own = `(user_id = $1 or $1::uuid is null and service_app_name = $2)`
const sender = ({ asker }: GatewayCall) => [asker.personId, asker.application]

/** Takes requests that nobody waits for. They are asked one after the other. */
export async function createBatch(call: GatewayCall) {
  const { model, requests, completion_window, max_tokens } = await readBody(call.request, batch)
  const twice = requests.find(
    ({ custom_id }, at) => requests.findIndex((other) => other.custom_id === custom_id) !== at,
  )
  if (twice) throw new FunctionProblem(400, `Two requests are called ${twice.custom_id}`)
  const asked = modelFor('chat', model) ?? defaultModel
  for (const { messages } of requests) checkRequest('chat', { model: asked, messages })
  const id = randomUUID()
  const { workspaceId } = call.asker
  return call.asService(async (sql) => {
    const [created] = await sql.query(
      `insert into ai_batches (id, workspace_id, user_id, service_app_name, model, max_tokens, request_count, expires_at)
       values ($3, $4, $1, $2, $5, $6, $7, now() + $8::interval) returning ${shown}`,
      [...sender(call), id, workspaceId, asked, max_tokens, requests.length, completion_window.replace('h', ' hours')],
    )
    await sql.query(
      `insert into ai_jobs (workspace_id, user_id, service_app_name, job_type, model, status, batch_id, position, custom_id, request)
       select $4, $1, $2, 'batch', $5, 'pending', $3, place, request ->> 'custom_id', request
       from jsonb_array_elements($6::jsonb) with ordinality asked (request, place)`,
      [...sender(call), id, workspaceId, asked, JSON.stringify(requests)],
    )
    await runLater(sql, 'run-ai-batch', { id })
    return created!
  })
}

export async function listBatches(call: GatewayCall) {
  const data = await call.asService((sql) =>
    sql.query(`select ${shown} from ai_batches where ${own} order by created_at desc, id limit 50`, sender(call)),
  )
  return { data }
}

export async function readBatch(call: GatewayCall, id: string) {
  const [found] = await call.asService((sql) =>
    sql.query(`select ${shown} from ai_batches where ${own} and id::text = $3`, [...sender(call), id]),
  )
  if (!found) throw new FunctionProblem(404, 'There is no such batch')
  return found
}

/** What has come by now, in the order of the requests. */
export async function readResults(call: GatewayCall, id: string) {
  await readBatch(call, id)
  const { searchParams } = new URL(call.request.url)
  const number = (name: string, usual: number) => Math.max(0, Math.floor(Number(searchParams.get(name) ?? usual)) || 0)
  const data = await call.asService((sql) =>
    sql.query(
      `select custom_id, status, result ->> 'content' as content, result -> 'usage' as usage, error_message as error
       from ai_jobs where batch_id = $1::uuid order by position limit $2 offset $3`,
      [id, Math.min(number('limit', 100), 1000), number('offset', 0)],
    ),
  )
  return { data }
}
