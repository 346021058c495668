import { bench, middleTime } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

const day = (index: number) => new Date(Date.UTC(2026, 0, 1 - (index % 1400))).toISOString().slice(0, 10)

/** A company with so many invoices, and somebody who sells there. */
async function newSales(count: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const backend = backendItself()
  const customers = Array.from({ length: 200 }, (_, index) => ({
    id: crypto.randomUUID(),
    workspace_id,
    name: `Café ${index}`,
  }))
  await backend.from('hub_companies').insert(customers).throwOnError()
  for (let from = 0; from < count; from += 1000) {
    const some = Array.from({ length: Math.min(1000, count - from) }, (_, index) => ({
      workspace_id,
      company_id: customers[index % customers.length]!.id,
      invoice_number: `INV-${from + index}`,
      status: index % 9 === 0 ? 'sent' : 'paid',
      currency: 'EUR',
      issue_date: day(from + index),
      due_date: day(from + index),
      items: [{ description: 'Cups', quantity: 10, unit_price: 12 }],
    }))
    // oxlint-disable-next-line no-await-in-loop -- more at once is more than a request may hold
    await backend.from('invoices').insert(some).throwOnError()
  }
  return { client: people.editor.client, workspace_id }
}
type Sales = Awaited<ReturnType<typeof newSales>>

/** As the list asks for its first page. */
const readPage = ({ client, workspace_id }: Sales, criteria: object = {}) =>
  client
    .rpc(
      'filter_invoices',
      { p_workspace_id: workspace_id, p_today: '2026-01-01', p_criteria: JSON.stringify(criteria) },
      { get: true },
    )
    .select('id, invoice_number, status, total, company:hub_companies(id, name)')
    .order('issue_date', { ascending: false, nullsFirst: false })
    .order('invoice_number', { ascending: false })
    .range(0, 49)
    .throwOnError()

export default bench(async () => {
  const [small, great] = [await newSales(500), await newSales(10_000)]
  // Queries are planned for the new size once the database has counted its rows, which it does every twenty seconds.
  await new Promise((resolve) => setTimeout(resolve, 25_000))
  const few = await middleTime(() => readPage(small))
  const many = await middleTime(() => readPage(great))
  const late = await middleTime(() => readPage(great, { state: ['overdue'] }))
  const sums = await middleTime(() =>
    great.client.rpc('get_invoice_sums', { p_workspace_id: great.workspace_id, p_today: '2026-01-01' }).throwOnError(),
  )
  return {
    'A page of 50 invoices out of 10,000, beside one out of 500 (at most 2)': (many / few).toFixed(2),
    'The same in milliseconds, and those past due': `${Math.round(few)}, ${Math.round(many)}, ${Math.round(late)}`,
    'The figures above the list': `${Math.round(sums)} ms`,
  }
})
