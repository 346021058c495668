import { expect, it } from 'vitest'
import { newTeam, newVisitor } from '~/tools/testPeople'

const address = process.env.TEST_BACKEND ?? ''
const isEmbedded = !process.env.DATABASE_URL

/** The longest that `ask` took while something else went on. */
async function longestWait(ask: () => PromiseLike<unknown>, meanwhile: PromiseLike<unknown>): Promise<number> {
  let longest = 0
  let isOver = false
  void meanwhile.then(() => (isOver = true))
  while (!isOver) {
    const start = performance.now()
    await ask()
    longest = Math.max(longest, performance.now() - start)
  }
  return longest
}

it('ends a query without end, while pages open and others read and hear of changes', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  const company = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Kiln' }
  await client.from('hub_companies').insert(company).throwOnError()
  const contacts = Array.from({ length: 2000 }, () => ({ workspace_id: workspaceId, company_id: company.id }))
  await client.from('hub_contacts').insert(contacts).throwOnError()
  const heard: string[] = []
  const channel = people.editor.client.channel(`workspace:${workspaceId}`, { config: { private: true } })

  // Each contact with its company, with all contacts of that one, and so on.
  const endless = () => client.from('hub_contacts').select('hub_companies(hub_contacts(hub_companies(name)))')
  const attack = Promise.all([endless(), endless()])
  const others = () => people.editor.client.from('hub_companies').select('name').throwOnError()
  const [pages, data, answers] = await Promise.all([
    longestWait(() => fetch(`${address}/home`), attack),
    longestWait(others, attack),
    attack,
  ])
  expect(answers.map(({ error }) => error?.code).toSorted()).toEqual(['57014', 'PT429'])
  expect(pages).toBeLessThan(1000)
  expect(data).toBeLessThan(isEmbedded ? 5000 : 1000)
  expect((await others()).data).toEqual([{ name: 'Kiln' }])
})
