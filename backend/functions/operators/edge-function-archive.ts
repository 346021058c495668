import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { holdFunction, noteEvent } from './rollout/functionRows'
import { linkToSource } from './rollout/linkToSource'
import { requireOperator } from './rollout/requireOperator'
import { requireVersion, rollBack } from './rollout/rollBack'

const function_slug = v.pipe(v.string(), v.maxLength(200))
const wish = v.variant('action', [
  v.object({
    action: v.literal('move-to-deprecated'),
    function_slug,
    deprecated_reason: v.pipe(v.string(), v.maxLength(1000)),
  }),
  v.object({ action: v.literal('restore-from-deprecated'), function_slug }),
  v.object({ action: v.literal('rollback'), function_slug, version_number: v.pipe(v.number(), v.integer()) }),
])

/** Retires a function, after which calls of it are refused, or takes it back. */
async function move({ asService }: FunctionCall, slug: string, actor: string, reason?: string) {
  await asService(async (sql) => {
    const { is_protected } = await holdFunction(sql, slug)
    if (reason !== undefined && is_protected)
      throw new FunctionProblem(409, 'The console and the sign-in need this function')
    await sql.query(
      `update edge_function_registry set status = $2, deprecated_reason = $3, deprecated_at = case when $3::text is not null then now() end
       where function_slug = $1`,
      [slug, reason === undefined ? 'active' : 'deprecated', reason ?? null],
    )
    // No check will ever look at it again.
    if (reason !== undefined)
      await sql.query(
        'update edge_function_risks set resolved_at = now() where function_slug = $1 and resolved_at is null',
        [slug],
      )
    const event = reason === undefined ? 'restored' : 'deprecated'
    await noteEvent(sql, {
      slug,
      event,
      severity: reason ? 'warning' : 'info',
      actor,
      details: reason ? { reason } : {},
    })
  })
  return { success: true, waits: false }
}

/** Rolls back at once, or asks for a second operator where the function's rules want one. */
async function rollBackOrAsk(call: FunctionCall, slug: string, version: number, actor: string) {
  await requireVersion(call.backend, { slug, version })
  return call.asService(async (sql) => {
    await holdFunction(sql, slug)
    const [policy] = await sql.query<{ needs_approval: boolean }>(
      `select needs_approval or coalesce(lifted_by = $2 and lifted_at > now() - interval '1 day', false) as needs_approval
       from edge_function_policies where function_slug = $1`,
      [slug, actor],
    )
    if (!policy?.needs_approval) {
      await rollBack(sql, { slug, version }, actor)
      return { success: true, waits: false }
    }
    await sql.query(
      `update edge_function_deployment_approvals set status = 'replaced' where function_slug = $1 and status = 'pending'`,
      [slug],
    )
    await sql.query(
      'insert into edge_function_deployment_approvals (function_slug, version_number, requested_by) values ($1, $2, $3)',
      [slug, version, actor],
    )
    await noteEvent(sql, { slug, event: 'approval_requested', actor, details: { to: version } })
    return { success: true, waits: true }
  })
}

/** Retires, restores and rolls back the functions of the backend, and hands out the source of their versions. */
export default edgeFunction(async (call) => {
  if (call.request.method === 'GET') {
    await requireOperator(call, 'functions.view')
    const query = new URL(call.request.url).searchParams
    return {
      signed_url: await linkToSource(call, query.get('function_slug') ?? '', Number(query.get('version_number'))),
    }
  }
  const actor = await requireOperator(call, 'functions.edit')
  const asked = await readBody(call.request, wish)
  if (asked.action === 'rollback') return rollBackOrAsk(call, asked.function_slug, asked.version_number, actor)
  const reason = asked.action === 'move-to-deprecated' ? asked.deprecated_reason : undefined
  return move(call, asked.function_slug, actor, reason)
})
