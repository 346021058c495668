import { beforeAll, expect, it, vi } from 'vitest'
import { longestWait, openAttackedBackend } from '~/tools/attackedBackend'
import { newTeam } from '~/tools/testPeople'

const isEmbedded = !process.env.DATABASE_URL

/** The embedded database stops for a moment. */
beforeAll(() => (isEmbedded ? openAttackedBackend() : undefined))

it('ends a query without end, while pages open and others work and hear of each other', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const [attacker, colleague] = [people.owner.client, people.editor.client]
  const kiln = { id: crypto.randomUUID(), workspace_id, name: 'Kiln' }
  await attacker.from('hub_companies').insert(kiln).throwOnError()
  const contacts = Array.from({ length: 300 }, () => ({ workspace_id, company_id: kiln.id }))
  await attacker.from('hub_contacts').insert(contacts).throwOnError()
  const heard: string[] = []
  const channel = colleague.channel(`workspace-hub-${workspace_id}`, { config: { private: true } })
  channel.on('postgres_changes', { event: 'INSERT', schema: 'public', table: 'hub_companies' }, (change) => {
    heard.push(change.new.name)
  })
  await new Promise<void>((done) => channel.subscribe((state) => state === 'SUBSCRIBED' && done()))

  // Each contact with its company and all contacts of that one, many times over. Whole rows would be too long before they are too slow.
  const often = Array.from({ length: 150 }, (_, index) => `c${index}:hub_companies(hub_contacts(hub_companies(id)))`)
  const attack = Promise.resolve(attacker.from('hub_contacts').select(often.join()))
  const names: string[] = []
  const work = () => {
    const name = `Kiln ${names.length}`
    names.push(name)
    return colleague.from('hub_companies').insert({ workspace_id, name }).throwOnError()
  }
  const [pages, data, answer] = await Promise.all([
    longestWait(() => fetch(`${process.env.TEST_BACKEND}/home`), attack),
    longestWait(work, attack),
    attack,
  ])
  expect(answer.error).toMatchObject({ code: '57014' })
  expect((await attacker.from('hub_companies').select()).error).toMatchObject({ code: 'PT429' })
  expect(pages).toBeLessThan(0.5)
  // The embedded database does one thing after the other.
  if (!isEmbedded) expect(data).toBeLessThan(0.5)
  await vi.waitFor(() => expect(heard).toEqual(names), 5000)
})
