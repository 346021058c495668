import * as v from 'valibot'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { readAgreed } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'

const home = 'https://api.xero.com'
const pageSize = 100
const organisations = v.array(v.object({ tenantId: v.string(), tenantName: v.optional(v.string(), '') }))
const accounts = v.object({
  Accounts: v.array(
    v.object({
      AccountID: v.string(),
      Name: v.string(),
      BankAccountNumber: v.nullish(v.string()),
      CurrencyCode: v.nullish(v.string()),
    }),
  ),
})
const transactions = v.object({
  BankTransactions: v.array(
    v.object({
      BankTransactionID: v.string(),
      Type: v.string(),
      Status: v.optional(v.string()),
      BankAccount: v.object({ AccountID: v.string() }),
      DateString: v.string(),
      Total: v.number(),
      Reference: v.nullish(v.string()),
      Contact: v.nullish(v.object({ Name: v.nullish(v.string()) })),
      LineItems: v.nullish(v.array(v.object({ Description: v.nullish(v.string()) }))),
    }),
  ),
})
type Transaction = v.InferOutput<typeof transactions>['BankTransactions'][number]

const isGone = ({ Status }: Transaction) => Status === 'DELETED' || Status === 'VOIDED'

const lineOf = ({ BankTransactionID, Type, DateString, Total, Reference, Contact, LineItems }: Transaction) => ({
  id: BankTransactionID,
  date: DateString.slice(0, 10),
  amount: Type.startsWith('RECEIVE') ? Total : -Total,
  description: Reference || LineItems?.[0]?.Description || Contact?.Name || '',
  merchant: Contact?.Name ?? null,
})

/** An account belongs to the company that has the name of the organisation, else to the primary one. */
const keepAccount = `
  insert into bank_accounts as a (workspace_id, entity_id, account_name, bank_name, provider, currency, account_number, external_id, sync_status)
  select $1, (select id from equity_entities where workspace_id = $1 and lower($2) in (lower(entity_name), lower(legal_name)) limit 1),
    $3, 'Xero', 'xero', coalesce($4, internal.base_currency($1)), $5, $6, 'syncing'
  on conflict (workspace_id, provider, external_id) do update set account_name = excluded.account_name, sync_status = 'syncing'
  returning id`

/** What was deleted there goes here, too, as long as it is not matched. */
const removeLines = `
  delete from bank_transactions where workspace_id = $1 and external_id = any ($2) and not is_reconciled
    and bank_account_id in (select id from bank_accounts where workspace_id = $1 and provider = 'xero')`

/** Reads every organisation by the page, and hands its accounts and lines on as they come. */
async function readAll(
  workspaceId: string,
  { asService, backend }: JobCall,
  tell: (progress: number) => Promise<unknown>,
) {
  const xero = await connectionTo(backend, 'xero', { workspaceId })
  const read = async <T extends v.GenericSchema>(
    path: string,
    schema: T,
    tenant?: string,
  ): Promise<v.InferOutput<T>> => {
    const headers = { accept: 'application/json', ...(tenant && { 'xero-tenant-id': tenant }) }
    const answer = await xero.fetch(home + path, { headers })
    if (!answer.ok) throw new FunctionProblem(502, `Xero refused to answer (${answer.status})`)
    return readAgreed(schema, answer)
  }
  let count = 0
  for (const { tenantId, tenantName } of await read('/connections', organisations)) {
    const found = await read('/api.xro/2.0/Accounts?where=Type%3D%3D%22BANK%22', accounts, tenantId)
    const ids = new Map<string, string>()
    for (const { AccountID, Name, CurrencyCode, BankAccountNumber } of found.Accounts) {
      const values = [workspaceId, tenantName, Name, CurrencyCode ?? null, BankAccountNumber ?? null, AccountID]
      const [kept] = await asService((sql) => sql.query<{ id: string }>(keepAccount, values))
      ids.set(AccountID, kept!.id)
    }
    for (let page = 1, isLast = false; !isLast; page++) {
      const path = `/api.xro/2.0/BankTransactions?page=${page}&pageSize=${pageSize}`
      const { BankTransactions: rows } = await read(path, transactions, tenantId)
      isLast = rows.length < pageSize
      const live = rows.filter((row) => !isGone(row))
      const gone = rows.filter(isGone).map((row) => row.BankTransactionID)
      await asService((sql) => sql.query(removeLines, [workspaceId, gone]))
      for (const [external, id] of ids) {
        const lines = live.filter(({ BankAccount }) => BankAccount.AccountID === external).map(lineOf)
        const [taken] = await asService((sql) =>
          sql.query<{ came: number }>('select internal.sync_bank_lines($1, $2) as came', [id, JSON.stringify(lines)]),
        )
        count += taken!.came
      }
      await tell(Math.min(95, page * 5))
    }
  }
  return count
}

const end = `
  with done as (update background_jobs set status = 'done', progress = 100 where id = $1 returning *)
  insert into notifications (user_id, workspace_id, type, title, message, link, dedupe_key)
  select user_id, workspace_id, 'import_done', 'Bank lines from Xero', format('%s new', $2::int), href, 'import ' || id
  from done on conflict do nothing`

/** Brings the bank accounts and lines over that a workspace has at Xero, each once however often it runs. */
export default job(v.object({ id: v.string(), workspace_id: v.string() }), async ({ id, workspace_id }, call) => {
  const { asService, finish } = call
  try {
    const count = await readAll(workspace_id, call, (progress) =>
      asService((sql) => sql.query('update background_jobs set progress = $2 where id = $1', [id, progress])),
    )
    await finish((sql) => sql.query(end, [id, count]))
  } catch (error) {
    if (!(error instanceof FunctionProblem)) throw error
    await finish(async (sql) => {
      await sql.query(`update background_jobs set status = 'failed', subtitle = $2 where id = $1`, [id, error.message])
      await sql.query(
        `update bank_accounts set sync_status = 'error', sync_error = $2 where workspace_id = $1 and provider = 'xero'`,
        [workspace_id, error.message],
      )
    })
  }
})
