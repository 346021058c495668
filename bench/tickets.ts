import { bench } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

const words = 'plate bowl cup glaze kiln order invoice colour delivery sample'.split(' ')

/** A workspace with so many tickets, and its owner. */
async function withTickets(count: number) {
  const { workspaceId, people } = await newTeam('owner')
  for (let first = 0; first < count; first += 1000) {
    const tickets = Array.from({ length: Math.min(1000, count - first) }, (_, index) => {
      const [one, two] = [words[index % 10], words[Math.floor(index / 10) % 10]]
      return {
        workspace_id: workspaceId,
        ticket_number: `TKT-${first + index}`,
        subject: `The ${one} of the ${two}, number ${first + index}`,
        description: `A question about the ${two}. `.repeat(10),
        status: index % 4 === 0 ? 'open' : 'closed',
        created_at: new Date(Date.UTC(2025, 0, 1) + (first + index) * 60_000).toISOString(),
      }
    })
    await backendItself().from('hub_support_tickets').insert(tickets).throwOnError()
  }
  return { workspaceId, client: people.owner.client }
}
type Workspace = Awaited<ReturnType<typeof withTickets>>

const page = ({ workspaceId, client }: Workspace) =>
  client
    .from('hub_support_tickets')
    .select('id, subject, contact:hub_contacts(id), company:hub_companies(id)')
    .eq('workspace_id', workspaceId)
    .or('channel.is.null,channel.neq.application')
    .not('status', 'in', '(resolved,closed)')
    .order('created_at', { ascending: false })
    .order('id')
    .range(0, 49)
    .throwOnError()

const search = ({ workspaceId, client }: Workspace) =>
  client
    .from('hub_support_tickets')
    .select('id, subject')
    .eq('workspace_id', workspaceId)
    .or('channel.is.null,channel.neq.application')
    .ilike('search_text', '%number 123%')
    .order('created_at', { ascending: false })
    .order('id')
    .range(0, 49)
    .throwOnError()

/** The quickest of many, as other work on the machine only ever slows. */
async function timeOf(read: () => PromiseLike<unknown>): Promise<number> {
  let least = Infinity
  for (let round = 0; round < 30; round++) {
    const start = performance.now()
    await read()
    least = Math.min(least, performance.now() - start)
  }
  return least
}

/** How long open tickets take that nobody has grouped yet. */
async function groupingTime(count: number): Promise<number> {
  const { workspaceId, client } = await withTickets(0)
  const rows = Array.from({ length: count }, (_, index) => ({
    workspace_id: workspaceId,
    subject: [3, 5, 7, 11, 13].map((step) => `${words[(index * step) % 10]}${(index % 97) * step}`).join(' '),
  }))
  await backendItself().from('hub_support_tickets').insert(rows).throwOnError()
  const start = performance.now()
  await client.rpc('run_ticket_similarity_grouping', { p_workspace_id: workspaceId }).throwOnError()
  return performance.now() - start
}

export default bench(async () => {
  const [few, many] = [await withTickets(500), await withTickets(20_000)]
  const ratio = async (read: (workspace: Workspace) => PromiseLike<unknown>) =>
    ((await timeOf(() => read(many))) / (await timeOf(() => read(few)))).toFixed(1)
  await groupingTime(100)
  const fewGrouped = await groupingTime(500)
  return {
    'Grouping 5,000 open tickets, against 500 (at most 12)': ((await groupingTime(5000)) / fewGrouped).toFixed(1),
    'A page of 20,000 tickets, against one of 500 (at most 2)': await ratio(page),
    'A search in 20,000 tickets, against one in 500 (at most 5)': await ratio(search),
  }
})
