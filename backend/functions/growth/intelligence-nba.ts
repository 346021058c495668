import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { keepNextStep, type StateRow } from './health/keepNextStep'
import { requireCustomers } from './health/requireCustomers'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({ workspace_id: id, customer_state_id: id })

/** What to do next for a customer, by what was found out about them. */
export default edgeFunction(async (call) => {
  const { workspace_id, customer_state_id } = await readBody(call.request, body)
  await requireCustomers(call, workspace_id)
  const read =
    'select id, churn_risk::float8 as risk, key_signals from hub_customer_states where id = $1 and workspace_id = $2'
  const [state] = await call.asCaller((sql) => sql.query<StateRow>(read, [customer_state_id, workspace_id]))
  if (!state) throw new FunctionProblem(404, 'This customer has not been analyzed yet')
  return call.asService((sql) => keepNextStep(sql, state))
})
