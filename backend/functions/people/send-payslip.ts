import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { mailPayslip } from './payroll/mailPayslip'
import { requirePayroll } from './payroll/requirePayroll'

const body = v.object({
  payslipId: v.pipe(v.string(), v.uuid()),
  personalMessage: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(2000)), ''),
})

/** Mails somebody their payslip, who from then on also finds it in My HR. */
export default edgeFunction(async (call) => {
  const { payslipId, personalMessage } = await readBody(call.request, body)
  await requirePayroll(call, 'payslips', payslipId)
  const { email, replaced } = await call.asService((sql) =>
    mailPayslip(sql, call.backend, payslipId, { userId: call.userId, personalMessage }),
  )
  if (replaced) await call.backend.files.remove([replaced])
  return { recipient_email: email }
})
