import { bench, middleTime } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

/** A workspace with so many contacts, and its owner. */
async function newCustomers(count: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const rareNames = new Map([
    [7, 'Solberg'],
    [13, 'Nordby'],
  ])
  const contact = (index: number) => ({
    workspace_id,
    first_name: `Person ${index}`,
    last_name: rareNames.get(index % 100) ?? 'Lind',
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
    searchWorkspace: (p_query: string) =>
      client.rpc('search_workspace', { p_workspace_id: workspace_id, p_query }).throwOnError(),
  }
}

export default bench(async () => {
  const few = await newCustomers(500)
  const many = await newCustomers(50_000)
  const ratio = async (read: (customers: typeof few) => PromiseLike<unknown>) =>
    `${((await middleTime(() => read(many))) / (await middleTime(() => read(few)))).toFixed(1)} ×`
  const searchRatio = (words: string) => ratio(({ searchWorkspace }) => searchWorkspace(words))
  return {
    'A page of contacts, 50,000 against 500 (at most 2)': await ratio(({ readPage }) => readPage()),
    'A search for contacts, 50,000 against 500 (at most 5)': await ratio(({ search }) => search()),
    'A search of the workspace for "nord", 50,000 records against 500 (at most 2)': await searchRatio('nord'),
    'The same for two letters, "no" (at most 2)': await searchRatio('no'),
    'The same for what nobody is called, "zzyzx" (at most 2)': await searchRatio('zzyzx'),
  }
})
