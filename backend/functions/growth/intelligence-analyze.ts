import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { keepNextSteps } from './health/keepNextStep'
import { requireCustomers } from './health/requireCustomers'

const id = v.optional(v.nullable(v.pipe(v.string(), v.uuid())))
const body = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  contact_id: id,
  company_id: id,
  /** All companies with which the workspace does business. */
  everyone: v.optional(v.boolean(), false),
  lookback_days: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(365)), 30),
})

/** Works out how likely customers are to leave, from what the workspace knows of them. */
export default edgeFunction(async (call) => {
  const { workspace_id, contact_id, company_id, everyone, lookback_days } = await readBody(call.request, body)
  await requireCustomers(call, workspace_id)
  if (!everyone && !contact_id && !company_id)
    throw new FunctionProblem(400, 'Either contact_id or company_id is required')
  const assess = 'select internal.assess_customers($1, $2, $3, $4) as total'
  const values = [workspace_id, company_id ?? null, contact_id ?? null, lookback_days]
  const [done] = await call.asService(async (sql) => {
    const assessed = await sql.query<{ total: number }>(assess, values)
    if (everyone) await keepNextSteps(sql, workspace_id)
    return assessed
  })
  if (!done?.total) throw new FunctionProblem(404, 'This customer no longer exists')
  return { total: done.total }
})
