import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { nextStep } from './health/nextStep'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({ workspace_id: id, customer_state_id: id })
const signals = v.fallback(v.array(v.object({ kind: v.string(), count: v.number(), points: v.number() })), [])

/** What to do next for a customer, by what was found out about them. */
export default edgeFunction(async (call) => {
  const { workspace_id, customer_state_id } = await readBody(call.request, body)
  const read =
    'select churn_risk::float8 as risk, key_signals from hub_customer_states where id = $1 and workspace_id = $2'
  const [state] = await call.asCaller((sql) =>
    sql.query<{ risk: number | null; key_signals: unknown }>(read, [customer_state_id, workspace_id]),
  )
  if (!state) throw new FunctionProblem(404, 'This customer was not analysed yet')
  return nextStep(state.risk ?? 0, v.parse(signals, state.key_signals))
})
