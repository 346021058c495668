import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

/** Of a workspace: candidates can be added with any address. */
const mails = sharedLimiter('rejections', 200, 24 * 60 * 60_000)
const body = v.object({
  candidateId: v.pipe(v.string(), v.uuid()),
  /** Only HR reads it. */
  reason: v.nullish(v.pipe(v.string(), v.trim(), v.maxLength(1000))),
  mail: v.object({
    subject: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(300)),
    text: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(10_000)),
  }),
})

const mayChange = `select workspace_id from candidates where id = $1 and workspace_id in (select my_workspaces('hr', 'manage'))`
const reject = `
  with caller as (select set_config('request.jwt.claims', jsonb_build_object('sub', $3::uuid)::text, true) as claims)
  update candidates set status = 'rejected', rejection_reason = $2 from caller
  where id = $1 and status <> 'rejected' and claims <> ''
  returning workspace_id, email, (select entity_id from job_requisitions where id = requisition_id) as "entityId"`

/** Turns a candidate down and tells them, in the words of HR. Both happen, or neither; whoever presses twice writes once. */
export default edgeFunction(async (call) => {
  const { candidateId, reason, mail } = await readBody(call.request, body)
  const [seen] = await call.asCaller((sql) => sql.query<{ workspace_id: string }>(mayChange, [candidateId]))
  if (!seen) throw new FunctionProblem(403, 'Only HR can decide about candidates')
  if (!(await mails.take(call.backend.database, seen.workspace_id))) {
    throw new FunctionProblem(429, 'Too many emails for today. Try again tomorrow, or reject them without one')
  }
  return call.asService(async (sql) => {
    const values = [candidateId, reason || null, call.userId]
    const [candidate] = await sql.query<{ workspace_id: string; email: string | null; entityId: string | null }>(
      reject,
      values,
    )
    if (candidate?.email) {
      const letter = { ...mail, writer: call.userId, entityId: candidate.entityId }
      await sendToCustomer(sql, candidate.workspace_id, candidate.email, letter, ['hr'])
    }
    return { rejected: true }
  })
})
