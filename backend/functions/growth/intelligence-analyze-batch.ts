import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { keepNextStep, type StateRow } from './health/keepNextStep'
import { requireCustomers } from './health/requireCustomers'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  workspace_id: id,
  customer_state_ids: v.pipe(v.array(id), v.minLength(1), v.maxLength(500)),
  lookback_days: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(365)), 30),
})

const customers = 'select id, company_id, contact_id from hub_customer_states where workspace_id = $1 and id = any ($2)'
type Customer = { id: string; company_id: string | null; contact_id: string | null }

/** Looks anew at several customers, and works out what to do next for each. One that fails leaves the others. */
export default edgeFunction(async (call) => {
  const { workspace_id, customer_state_ids, lookback_days } = await readBody(call.request, body)
  await requireCustomers(call, workspace_id)
  const wanted = [...new Set(customer_state_ids)]
  const found = await call.asCaller((sql) => sql.query<Customer>(customers, [workspace_id, wanted]))
  const result = { total: wanted.length, succeeded: 0, failed: 0, highRiskCount: 0, nbaGenerated: 0 }
  for (const { id: stateId, company_id, contact_id } of found) {
    const seen = await call
      .asService(async (sql) => {
        const assess = 'select internal.assess_customers($1, $2, $3, $4) as total'
        const [done] = await sql.query<{ total: number }>(assess, [workspace_id, company_id, contact_id, lookback_days])
        if (!done?.total) return undefined
        const read = 'select id, churn_risk::float8 as risk, key_signals from hub_customer_states where id = $1'
        const [state] = await sql.query<StateRow>(read, [stateId])
        return state && { risk: state.risk ?? 0, step: await keepNextStep(sql, state) }
      })
      .catch((error: unknown) => {
        console.warn('A customer could not be analysed:', error)
      })
    if (!seen) continue
    result.succeeded++
    if (seen.risk >= 0.7) result.highRiskCount++
    if (seen.step.should_act) result.nbaGenerated++
  }
  return { ...result, failed: result.total - result.succeeded }
})
