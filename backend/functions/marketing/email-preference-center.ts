import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { openLink, perMinute } from '~/backend/server/links/openLink'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

const tries = perMinute(60)
const body = v.object({
  token: v.pipe(v.string(), v.maxLength(200)),
  campaigns: v.optional(v.boolean()),
  series: v.optional(v.boolean()),
  global_unsubscribe: v.optional(v.boolean(), false),
  unsubscribe_reason: v.optional(v.nullable(v.pipe(v.string(), v.trim(), v.maxLength(2000)))),
})
type Choice = Omit<v.InferOutput<typeof body>, 'token'>

const read = `
  select internal.workspace_signs(w) as workspace, k.email, k.wants_campaigns as campaigns, k.wants_series as series,
    coalesce(k.status = 'unsubscribed', false) as global_unsubscribe
  from hub_marketing_consents k join workspaces w on w.id = k.workspace_id where k.id = $1`

type Shown = {
  workspace: WorkspaceSigns & { name: string }
  email: string
  campaigns: boolean
  series: boolean
  global_unsubscribe: boolean
}

const keep = ({ asService }: FunctionCall, id: string, choice: Choice) =>
  asService((sql) =>
    sql.query('select internal.keep_preferences($1, $2, $3, $4, $5)', [
      id,
      choice.campaigns ?? null,
      choice.series ?? null,
      choice.global_unsubscribe,
      choice.unsubscribe_reason || null,
    ]),
  )

/**
 * What somebody outside wants to get by mail, by the link at the foot of it. Opening only reads, as mail programs do that before
 * their owner. They unsubscribe by one click with a form of their own (RFC 8058).
 */
export default edgeFunction(async (call) => {
  const { request } = call
  const token = new URL(request.url).searchParams.get('token') ?? ''
  if (request.method === 'GET') {
    const link = await openLink(call, 'preferences', { link: token }, tries)
    const [shown] = await call.asService((sql) => sql.query<Shown>(read, [link.id]))
    if (!shown) throw new FunctionProblem(404, 'This link no longer works')
    const { workspace, email, ...preferences } = shown
    return { workspace, email: email.replace(/^(.).*(?=@)/, '$1•••'), preferences }
  }
  if (token) {
    const link = await openLink(call, 'preferences', { link: token }, tries)
    await keep(call, link.id, { global_unsubscribe: true })
    return { success: true }
  }
  const { token: typed, ...choice } = await readBody(request, body)
  const link = await openLink(call, 'preferences', { link: typed }, tries)
  await keep(call, link.id, choice)
  return { success: true }
})
