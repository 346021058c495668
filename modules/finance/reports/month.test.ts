import { QueryClient } from '@tanstack/react-query'
import { beforeAll, expect, it } from 'vitest'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { taxRateOf, taxTemplates } from '~/modules/finance/services/taxRegions'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { salesTaxOf } from './salesTax'
import { settledTaxQuery, taxedPurchasesQuery, taxedSalesQuery } from './salesTaxData'

const [
  { enterTransaction, fittingQuery, matchTransaction },
  { enteredLines },
  { insertBill },
  { insertInvoice, payInvoice },
] = await Promise.all([
  import('~/modules/finance/bank/reconcile/reconcileData'),
  import('~/modules/finance/bank/reconcile/newEntry'),
  import('~/modules/finance/bills/billsData'),
  import('~/modules/finance/invoices/invoicesData'),
])

/** One month of a new company, whose books are in euros, as a bookkeeper enters it and checks it with a pencil. */
const { workspaceId, people } = await newTeam('owner')
const backend = backendItself()
const queryClient = new QueryClient()
const [from, to] = ['2026-03-01', '2026-03-31']
const company = { id: crypto.randomUUID(), workspace_id: workspaceId, entity_name: 'Kiln', currency: 'EUR' }
const bankId = crypto.randomUUID()

beforeAll(async () => {
  await backend.from('equity_entities').insert(company).throwOnError()
  await backendClient.auth.signInWithPassword(people.owner)
  const bank = { id: bankId, workspace_id: workspaceId, account_name: 'Main account', currency: 'EUR' }
  await backendClient.from('bank_accounts').insert(bank).throwOnError()
})

/** A line of the bank that waits for its entry. */
async function takeLine(date: string, amount: number, description: string) {
  const p_import_id = crypto.randomUUID()
  const statement = {
    p_account_id: bankId,
    p_lines: [{ date, amount, description }],
    p_import_id,
    p_source_kind: 'csv',
  }
  await backendClient.rpc('import_bank_transactions', statement).throwOnError()
  const line = backendClient.from('bank_transactions').select('id').eq('import_id', p_import_id)
  return (await line.single().throwOnError()).data.id
}

/** Files a line as the form does: with the tax that its account brings along where papers have 25 %. */
async function file(lineId: string, role: string, amount: number) {
  const accounts = await queryClient.fetchQuery({ ...accountsQuery(workspaceId), staleTime: 0 })
  const account = accounts.find((one) => one.role === role)!
  const lines = enteredLines([{ id: '', account_id: account.id, description: '', amount }], {
    description: 'From the bank',
    currency: 'EUR',
    accounts,
    rateOf: () => taxRateOf(account, taxTemplates.INTL, 25),
  })
  await enterTransaction({ lineId, entryId: crypto.randomUUID(), description: 'From the bank', lines: lines! })
}

async function readSalesTax() {
  const wish = [workspaceId, from, to, null] as const
  const [sales, purchases, settled] = await Promise.all(
    [taxedSalesQuery, taxedPurchasesQuery, settledTaxQuery].map((query) => queryClient.fetchQuery(query(...wish))),
  )
  return salesTaxOf('EUR', { from, to }, { sales: sales!, purchases: purchases!, settled: settled! })
}

async function readLedger() {
  const wish = { p_workspace_id: workspaceId, p_as_of_date: to }
  const { data } = await backendClient.rpc('get_trial_balance', wish).throwOnError()
  return Object.fromEntries(data.map(({ name, debit, credit }) => [name, debit - credit]))
}

it('finds every cent of a month in the books once', async () => {
  const invoice = crypto.randomUUID()
  const line = { description: 'Plates', quantity: 10, unit_price: 100 }
  const paper = { currency: 'EUR', tax_rate: 25, issue_date: '2026-03-02' }
  await insertInvoice(workspaceId, invoice, { ...paper, items: [line] })
  await backendClient.rpc('approve_invoice', { p_invoice_id: invoice }).throwOnError()
  await payInvoice({ invoiceId: invoice, paymentId: crypto.randomUUID(), amount: 500, paidOn: '2026-03-10' })
  const readInvoice = async () =>
    (
      await backendClient
        .from('invoices')
        .select('invoice_number, amount_due')
        .eq('id', invoice)
        .single()
        .throwOnError()
    ).data
  const { invoice_number } = await readInvoice()

  // The bank names the invoice, whose payment is entered already.
  const paid = await takeLine('2026-03-11', 500, `Payment ${invoice_number}`)
  const [best] = (await queryClient.fetchQuery(fittingQuery([paid]))).get(paid) ?? []
  expect(best).toMatchObject({ source_type: 'invoice', amount: 500 })
  const entry = best && 'entry_id' in best ? best.entry_id : ''
  await matchTransaction({ bankTransactionId: paid, matchType: 'manual', matchId: entry })
  expect(await readInvoice()).toMatchObject({ amount_due: 750 })

  const bill = { ...paper, items: [{ description: 'Clay', quantity: 1, unit_price: 400 }] }
  const billId = crypto.randomUUID()
  await insertBill(workspaceId, billId, bill)
  await backendClient.rpc('approve_bill', { p_bill_id: billId }).throwOnError()

  await file(await takeLine('2026-03-20', 250, 'Workshop'), 'sales', 250)
  await file(await takeLine('2026-03-21', -900, 'Tax office'), 'tax_collected', -900)

  const line25 = { rate: 25, taxableSales: 1200, taxCollected: 300, taxablePurchases: 400, taxPaid: 100 }
  expect(await readSalesTax()).toMatchObject({ byRate: [line25], other: undefined, netPayable: 200, settled: 900 })
  expect(await readLedger()).toEqual({ 'Business bank account': -150, 'Tax collected': 750, Sales: -600 })
})
