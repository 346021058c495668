import { bench } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

/** A workspace with so many contacts, and its owner. */
async function newCustomers(count: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const contact = (index: number) => ({
    workspace_id,
    first_name: `Person ${index}`,
    last_name: index % 100 === 7 ? 'Solberg' : 'Lind',
    email: `person${index}@people.example`,
    created_at: new Date(Date.UTC(2026, 0, 1) - index * 60_000).toISOString(),
  })
  for (let first = 0; first < count; first += 5000) {
    const rows = Array.from({ length: Math.min(5000, count - first) }, (_, index) => contact(first + index))
    await backendItself().from('hub_contacts').insert(rows).throwOnError()
  }
  const { client } = people.owner
  const contacts = () => client.from('hub_contacts').select('id, full_name, email').eq('workspace_id', workspace_id)
  return {
    readPage: () => contacts().order('created_at', { ascending: false }).order('id').limit(50).throwOnError(),
    search: () => contacts().ilike('search_text', '%solberg%').order('created_at').limit(100).throwOnError(),
  }
}

async function middleTime(read: () => PromiseLike<unknown>): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < 30; round++) {
    const start = performance.now()
    await read()
    times.push(performance.now() - start)
  }
  return times.toSorted((left, right) => left - right)[15]!
}

export default bench(async () => {
  const few = await newCustomers(500)
  const many = await newCustomers(50_000)
  const ratio = async (read: 'readPage' | 'search') =>
    `${((await middleTime(many[read])) / (await middleTime(few[read]))).toFixed(1)} ×`
  return {
    'A page of contacts, 50,000 against 500 (at most 2)': await ratio('readPage'),
    'A search for contacts, 50,000 against 500 (at most 5)': await ratio('search'),
  }
})
