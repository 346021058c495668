import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { calculateRun } from './payroll/calculateRun'
import { requirePayroll } from './payroll/requirePayroll'

const body = v.object({ payRunId: v.pipe(v.string(), v.uuid()) })

/** Calculates a pay run, in one transaction that replaces what was calculated before. */
export default edgeFunction(async (call) => {
  const { payRunId } = await readBody(call.request, body)
  await requirePayroll(call, 'pay_runs', payRunId)
  return call.asService((sql) => calculateRun(sql, payRunId, call.userId))
})
