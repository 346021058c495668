import * as v from 'valibot'
import { unseal } from '~/backend/server/connections/seal'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { buildDirectEntryFile, DirectEntryFileError } from '~/packages/core/payroll/directEntry'
import { requirePayroll } from './payroll/requirePayroll'

const body = v.object({ payRunId: v.pipe(v.string(), v.uuid()) })

type Account = {
  account_name: string
  branch_code: string
  sealed_number: string
  bank_mnemonic: string | null
  apca_user_id: string | null
}
type Run = {
  status: string
  currency: string
  entity_id: string
  entity_name: string
  payment: string
  account: Account | null
}
type Payee = { employee_id: string; name: string; cents: number; account: Account | null }

const findRun = `
  select r.status, r.currency, r.entity_id, c.entity_name, coalesce(r.payment_date, r.pay_period_end)::text as payment, to_jsonb(d) as account
  from pay_runs r join equity_entities c on c.id = r.entity_id left join payroll_bank_details d on d.entity_id = c.id where r.id = $1`
const findPayees = `
  select p.employee_id, p.employee_name as name, round(p.net_pay * 100)::int8::float8 as cents, to_jsonb(d) as account
  from payslips p left join payroll_bank_details d on d.employee_id = p.employee_id where p.pay_run_id = $1 and p.net_pay > 0 order by p.employee_name, p.id`

/** The payments of an approved run as a file for the bank. What is wrong in it is named, with the person it is about. */
export default edgeFunction(async (call) => {
  const { payRunId } = await readBody(call.request, body)
  await requirePayroll(call, 'pay_runs', payRunId)
  const { run, payees } = await call.asService(async (sql) => ({
    run: (await sql.query<Run>(findRun, [payRunId]))[0],
    payees: await sql.query<Payee>(findPayees, [payRunId]),
  }))
  if (!run || !['approved', 'processing', 'paid'].includes(run.status)) {
    throw new FunctionProblem(409, 'Approve this pay run before it goes to the bank')
  }
  if (run.currency !== 'AUD') throw new FunctionProblem(409, 'Banks take this file only for payments in AUD')
  const numberOf = (id: string, account: Account | null) =>
    account ? unseal<{ number: string }>(call.backend.secrets, id, account.sealed_number).number : ''
  try {
    const text = buildDirectEntryFile({
      header: {
        bankMnemonic: run.account?.bank_mnemonic ?? '',
        apcaUserId: run.account?.apca_user_id ?? '',
        userName: run.account?.account_name ?? run.entity_name,
        description: 'PAYROLL',
        processingDate: new Date(`${run.payment}T00:00Z`),
      },
      trace: {
        bsb: run.account?.branch_code ?? '',
        accountNumber: numberOf(run.entity_id, run.account),
        // Banks read Latin letters alone, which a company's own name may lack.
        remitterName: run.account?.account_name ?? run.entity_name,
      },
      payments: payees.map(({ employee_id, name, cents, account }) => ({
        bsb: account?.branch_code ?? '',
        accountNumber: numberOf(employee_id, account),
        accountTitle: account?.account_name ?? name,
        amountCents: cents,
      })),
    })
    return { text, name: `payroll-${run.payment}.aba` }
  } catch (error) {
    if (!(error instanceof DirectEntryFileError)) throw error
    const index = /^payments\[(\d+)\]/.exec(error.message)?.[1]
    const payee = index === undefined ? undefined : payees[Number(index)]
    return { problem: error.message, person: payee?.name ?? run.entity_name, employeeId: payee?.employee_id }
  }
})
