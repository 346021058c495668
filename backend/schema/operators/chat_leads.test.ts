import { expect, it } from 'vitest'
import '~/tools/socket.mjs'
import { backendItself, newPerson, newTeam, newVisitor } from '~/tools/testPeople'

it('takes requests from visitors, and lets only operators read and answer them', async () => {
  const [operator, team] = [await newPerson('Robin'), await newTeam('owner')]
  await backendItself().from('platform_users').insert({ user_id: operator.userId }).throwOnError()
  const email = `${crypto.randomUUID()}@people.example`
  const request = { name: 'Åse Lund', email, source: 'demo' }
  await newVisitor().from('chat_leads').insert(request).throwOnError()
  expect(
    (
      await newVisitor()
        .from('chat_leads')
        .insert({ ...request, status: 'completed' })
    ).error?.code,
  ).toBe('42501')

  const answer = async (client: ReturnType<typeof newVisitor>) => {
    const changed = await client.from('chat_leads').update({ status: 'contacted' }).eq('email', email).select('status')
    return changed.data ?? []
  }
  for (const client of [newVisitor(), team.people.owner.client]) {
    expect((await client.from('chat_leads').select()).data ?? []).toEqual([])
    expect(await answer(client)).toEqual([])
  }
  expect(await answer(operator.client)).toEqual([{ status: 'contacted' }])
})
