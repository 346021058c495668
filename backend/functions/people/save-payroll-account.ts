import * as v from 'valibot'
import { seal } from '~/backend/server/connections/seal'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const text = (length: number) => v.pipe(v.string(), v.trim(), v.maxLength(length))
const body = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  owner: v.picklist(['employee', 'entity']),
  ownerId: v.pipe(v.string(), v.uuid()),
  accountName: v.pipe(text(100), v.nonEmpty('Enter the name of the account')),
  branchCode: v.pipe(text(20), v.nonEmpty('Enter the BSB')),
  /** Empty where the number stays as it is. */
  accountNumber: text(40),
  bankMnemonic: v.optional(text(10)),
  apcaUserId: v.optional(text(10)),
})

/** Keeps the account to which somebody is paid, or from which a company pays. Pages never get its number back. */
export default edgeFunction(async (call) => {
  const given = await readBody(call.request, body)
  const column = given.owner === 'employee' ? 'employee_id' : 'entity_id'
  const table = given.owner === 'employee' ? 'employees' : 'equity_entities'
  const seen = await call.asCaller((sql) =>
    sql.query(
      `select from ${table} where id = $1 and workspace_id = $2 and workspace_id in (select my_workspaces('hr', 'manage'))`,
      [given.ownerId, given.workspaceId],
    ),
  )
  if (seen.length === 0) throw new FunctionProblem(403, 'Only HR can keep bank details')
  return call.asService(async (sql) => {
    const [kept] = await sql.query<{ sealed_number: string; last_four: string }>(
      `select sealed_number, last_four from payroll_bank_details where ${column} = $1 for update`,
      [given.ownerId],
    )
    const number = given.accountNumber.replaceAll(/\s/g, '')
    if (!number && !kept) throw new FunctionProblem(422, 'Enter the number of the account')
    const sealed = number ? seal(call.backend.secrets, given.ownerId, { number }) : kept?.sealed_number
    await sql.query(
      `insert into payroll_bank_details (workspace_id, ${column}, account_name, branch_code, last_four, sealed_number, bank_mnemonic, apca_user_id)
       values ($1, $2, $3, $4, $5, $6, $7, $8)
       on conflict (${column}) do update set account_name = excluded.account_name, branch_code = excluded.branch_code, last_four = excluded.last_four,
         sealed_number = excluded.sealed_number, bank_mnemonic = excluded.bank_mnemonic, apca_user_id = excluded.apca_user_id`,
      [
        given.workspaceId,
        given.ownerId,
        given.accountName,
        given.branchCode,
        number ? number.slice(-4) : kept?.last_four,
        sealed,
        given.bankMnemonic || null,
        given.apcaUserId || null,
      ],
    )
    return { saved: true }
  })
})
