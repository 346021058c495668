import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requirePayroll } from './payroll/requirePayroll'

const body = v.object({ batch_id: v.pipe(v.string(), v.uuid()) })

/** Submits a payment that was allowed, once. No clearing house is connected, so somebody sends the money by hand. */
export default edgeFunction(async (call) => {
  const { batch_id } = await readBody(call.request, body)
  await requirePayroll(call, 'super_remittance_batches', batch_id)
  return call.asService(async (sql) => {
    const [found] = await sql.query<{ status: string }>(
      'select status from super_remittance_batches where id = $1 for update',
      [batch_id],
    )
    if (found?.status === 'submitted') return { submitted: true, is_manual: true }
    if (found?.status !== 'approved') throw new FunctionProblem(409, 'Approve this payment with a code first')
    await sql.query(`update super_remittance_batches set status = 'submitted', submitted_at = now() where id = $1`, [
      batch_id,
    ])
    await sql.query(
      `update super_accruals set status = 'remitted', remitted_at = now(), remitted_via = 'manual' where remittance_batch_id = $1`,
      [batch_id],
    )
    return { submitted: true, is_manual: true }
  })
})
