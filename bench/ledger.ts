import { bench, middleTime } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

const day = (index: number) => new Date(Date.UTC(2026, 0, 1 - (index % 1800))).toISOString().slice(0, 10)

/** The books of a company with so many entries of two lines, and somebody who reads them. */
async function newBooks(entries: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const company = { workspace_id, entity_name: 'Kiln', currency: 'EUR' }
  const { data: entity } = await client.from('equity_entities').insert(company).select('id').single().throwOnError()
  await client.rpc('ensure_default_chart_of_accounts', { p_workspace_id: workspace_id }).throwOnError()
  const { data: accounts } = await client.from('chart_of_accounts').select('id').order('code').throwOnError()
  const backend = backendItself()
  for (let from = 0; from < entries; from += 2500) {
    const some = Array.from({ length: Math.min(2500, entries - from) }, (_, index) => ({
      id: crypto.randomUUID(),
      workspace_id,
      entity_id: entity.id,
      entry_date: day(from + index),
      reference: `JE-${from + index}`,
      description: `Firing ${from + index}`,
      currency: 'EUR',
      total_debit: 10,
      total_credit: 10,
    }))
    // oxlint-disable-next-line no-await-in-loop -- more at once is more than a request may hold
    await backend.from('journal_entries').insert(some).throwOnError()
    const lines = some.flatMap(({ id }, index) => [
      {
        workspace_id,
        journal_entry_id: id,
        account_id: accounts[index % accounts.length]!.id,
        debit_amount: 10,
        credit_amount: 0,
      },
      {
        workspace_id,
        journal_entry_id: id,
        account_id: accounts[(index + 7) % accounts.length]!.id,
        debit_amount: 0,
        credit_amount: 10,
      },
    ])
    // oxlint-disable-next-line no-await-in-loop -- as above
    await backend.from('journal_entry_lines').insert(lines).throwOnError()
  }
  return { client, workspace_id, entity_id: entity.id }
}
type Books = Awaited<ReturnType<typeof newBooks>>

/** As the journal asks for its first page. */
const readPage = ({ client, workspace_id, entity_id }: Books) =>
  client
    .from('journal_entries')
    .select('id, entry_date, reference, description, entry_type, is_reversed, total_debit, currency, created_by')
    .eq('workspace_id', workspace_id)
    .eq('entity_id', entity_id)
    .order('entry_date', { ascending: false, nullsFirst: false })
    .order('created_at', { ascending: false })
    .range(0, 49)
    .throwOnError()

export default bench(async () => {
  const [small, middle, great] = [await newBooks(500), await newBooks(10_000), await newBooks(50_000)]
  // Queries are planned for the new size once the database has counted its rows, which it does every twenty seconds.
  await new Promise((resolve) => setTimeout(resolve, 25_000))
  const few = await middleTime(() => readPage(small))
  const many = await middleTime(() => readPage(great))
  const balance = await middleTime(() =>
    great.client
      .rpc('get_trial_balance', { p_workspace_id: great.workspace_id, p_as_of_date: '2026-05-14' })
      .throwOnError(),
  )
  // Of all accounts, as the profit and loss is worked out.
  const movements = ({ client, workspace_id }: Books) =>
    client
      .rpc('get_account_movements', {
        p_workspace_id: workspace_id,
        p_start_date: '2021-01-01',
        p_end_date: '2026-12-31',
      })
      .throwOnError()
  const little = await middleTime(() => movements(small))
  const much = await middleTime(() => movements(middle))
  return {
    'A page of 50 entries out of 50,000, beside one out of 500 (at most 2)': (many / few).toFixed(2),
    'Profit and loss over 10,000 entries, beside one over 500 (at most 25)': (much / little).toFixed(2),
    'Trial balance over 100,000 lines': `${Math.round(balance)} ms`,
  }
})
