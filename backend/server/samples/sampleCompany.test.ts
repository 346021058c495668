import { expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { member } from '~/tools/testPeople'

const client = await member('elin')

/** The first day of a month, counted from this one, or with `date` 0 the last day of the one before. */
const dayIn = (offset: number, date = 1) => {
  // The sample begins on the day that it is where the company is.
  const now = new Date(new Date().toLocaleDateString('sv', { timeZone: 'Europe/Oslo' }))
  return new Date(Date.UTC(now.getFullYear(), now.getMonth() + offset, date)).toISOString().slice(0, 10)
}

it('lives on what it sells, and its books say the same as its pay runs, tills and stock', async () => {
  const moved = async (p_end_date: string, span: { p_start_date?: string; p_entity_id?: string } = {}) =>
    (await client.rpc('get_account_movements', { p_workspace_id: halden, p_end_date, ...span }).throwOnError()).data
  for (const name of ['Halden Ceramics AS', undefined]) {
    // oxlint-disable-next-line no-await-in-loop
    const year = await moved(dayIn(0, 0), { p_start_date: dayIn(-12), p_entity_id: name && sampleId(name) })
    const sum = (kind: string) =>
      year
        .filter(({ account_type }) => account_type === kind)
        .reduce((all, { debit, credit }) => all + credit - debit, 0)
    expect(sum('revenue')).toBeGreaterThan(900_000)
    expect(sum('revenue')).toBeLessThan(1_400_000)
    const profit = (sum('revenue') + sum('expense')) / sum('revenue')
    expect(profit).toBeGreaterThan(0)
    expect(profit).toBeLessThan(0.1)
  }

  /** What the documents of a kind brought to an account, with how many of them there are. */
  const posted = async (source_type: string, code: string) => {
    const { data } = await client
      .from('journal_entries')
      .select('journal_entry_lines(debit_amount, original_amount, chart_of_accounts!inner(code))')
      .eq('workspace_id', halden)
      .eq('source_type', source_type)
      .eq('journal_entry_lines.chart_of_accounts.code', code)
      .throwOnError()
    return data.flatMap(({ journal_entry_lines: lines }) =>
      lines.map((line) => line.original_amount ?? line.debit_amount),
    )
  }
  const leila = await member('leila')
  const { data: runs } = await leila
    .from('pay_runs')
    .select('total_gross, entity_id, payment_date')
    .eq('workspace_id', halden)
    .eq('status', 'paid')
    .throwOnError()
  expect((await posted('pay_run', '5000')).toSorted()).toEqual(runs.map(({ total_gross }) => total_gross).toSorted())
  const ceramics = sampleId('Halden Ceramics AS')
  const span = { p_start_date: dayIn(-12), p_entity_id: ceramics }
  const salaries = (await moved(dayIn(0, 0), span)).find(({ code }) => code === '5000')!
  const paid = runs.filter((run) => run.entity_id === ceramics && run.payment_date! >= dayIn(-12))
  expect(salaries.debit - salaries.credit).toBeCloseTo(
    paid.reduce((all, { total_gross }) => all + (total_gross ?? 0), 0),
    2,
  )
  const wish = { p_workspace_id: halden, p_day: dayIn(0, 31) }
  const { data: stock } = await client.rpc('get_stock_in_books', wish).throwOnError()
  expect(stock[0]!.worth).toBeGreaterThan(0)
  expect(stock[0]!.difference).toBe(0)
})
