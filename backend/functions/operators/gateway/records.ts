import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { defaultModel } from '~/packages/core/ai/chatStyles'
import type { GatewayCall } from './asker'

/** What operators see of everybody's requests. An application sees its own. */
function filtersOf({ request, asker }: GatewayCall) {
  if (!asker.isOperator && !asker.application) {
    throw new FunctionProblem(403, 'Only the people who run the platform may do this')
  }
  const { searchParams } = new URL(request.url)
  const text = (name: string) => searchParams.get(name) || null
  const time = (name: string) => {
    const value = text(name)
    if (value && Number.isNaN(Date.parse(value))) throw new FunctionProblem(400, `${name} is no date`)
    return value
  }
  const number = (name: string, usual: number, most: number) => {
    const value = Number(searchParams.get(name) ?? usual)
    if (!Number.isInteger(value) || value < 0) throw new FunctionProblem(400, `${name} is no number`)
    return Math.min(value, most)
  }
  return {
    text,
    from: time('start_date'),
    until: time('end_date'),
    limit: number('limit', 50, 500),
    offset: number('offset', 0, 1_000_000),
    application: asker.application ?? text('service_app_name'),
  }
}

/** Each request, the latest first. */
export async function listUsage(call: GatewayCall) {
  const { text, from, until, limit, offset, application } = filtersOf(call)
  const data = await call.asService((sql) =>
    sql.query(
      `select id, created_at, service as job_type, feature, model, service_app_name, tokens_input as prompt_tokens,
         tokens_output as completion_tokens, credits, cost, response_time_ms, success, error_message
       from ai_usage_log where ($1::text is null or service = $1) and ($2::text is null or model = $2)
         and created_at >= coalesce($3::timestamptz, '-infinity') and created_at < coalesce($4::timestamptz, 'infinity')
         and ($5::text is null or service_app_name = $5)
       order by created_at desc, id limit $6 offset $7`,
      [text('job_type'), text('model'), from, until, application, limit, offset],
    ),
  )
  return { data }
}

/** By what requests can be added up. None of these words comes from outside. */
const groups: Record<string, string> = {
  day: 'day::text',
  model: 'model',
  job_type: 'service',
  feature: 'feature',
  service_app_name: 'service_app_name',
}

/** Requests added up, from the sums by day. */
export async function summariseUsage(call: GatewayCall) {
  const { text, from, until, application } = filtersOf(call)
  const group = groups[text('group_by') ?? 'day']
  if (!group) throw new FunctionProblem(400, 'Requests cannot be grouped by this')
  const data = await call.backend.database.query(
    `select ${group} as name, sum(calls)::float8 as total_requests, sum(credits)::float8 as total_credits,
       sum(tokens_input)::float8 as total_prompt_tokens, sum(tokens_output)::float8 as total_completion_tokens,
       sum(failures)::float8 as error_count, sum(calls - failures)::float8 as success_count, sum(cost)::float8 as total_cost
     from internal.ai_sums where day >= coalesce($1::date, '-infinity') and day <= coalesce($2::date, 'infinity')
       and ($3::text is null or service_app_name = $3)
     group by 1 order by ${group === groups.day ? '1' : 'total_requests desc, 1'} limit 500`,
    [from, until, application],
  )
  return { data }
}

/** A server that was stopped wrote down no end. Requests of a batch are asked again. */
const hasBrokenOff = `status = 'processing' and batch_id is null and created_at < now() - interval '15 minutes'`

/** What the gateway was asked for, with its state and without its content. */
export async function listJobs(call: GatewayCall) {
  const { text, limit, offset, application } = filtersOf(call)
  const data = await call.asService((sql) =>
    sql.query(
      `select id, created_at, finished_at, job_type, coalesce(nullif(model, '${defaultModel}'), $5) as model, state as status,
         case when state <> status then 'The answer broke off' else error_message end as error_message, service_app_name, batch_id
       from (select *, case when ${hasBrokenOff} then 'failed' else status end as state from ai_jobs) j
       where ($1::text is null or state = $1) and ($2::text is null or service_app_name = $2)
       order by created_at desc, id limit $3 offset $4`,
      [text('status'), application, limit, offset, process.env.AI_GATEWAY_MODEL || null],
    ),
  )
  return { data }
}
