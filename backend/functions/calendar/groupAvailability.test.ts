import { expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor } from '~/tools/testPeople'

const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10)
const slot = (date: string, hour: number) => ({
  start: `${date}T${String(hour).padStart(2, '0')}:00:00.000Z`,
  end: `${date}T${String(hour + 1).padStart(2, '0')}:00:00.000Z`,
})

it('takes one answer for each address, which can change, shows them to the organiser alone, and ends with the week', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  const session = { id: crypto.randomUUID(), workspace_id, title: 'Fair', first_day: day(3) }
  await client.from('mail_scheduling_sessions').insert(session).throwOnError()
  const { secret: link } = await callFunction(client, 'link-address', { kind: 'times', id: session.id })
  const ask = (body: object) => callFunction(newVisitor(), 'group-availability', { link, ...body })
  expect(await ask({ action: 'view' })).toMatchObject({ title: 'Fair', first_day: day(3), organiser: 'owner' })

  const answer = { action: 'answer', name: 'Ana', email: 'Ana@nordhem.example', timezone: 'Europe/Madrid' }
  expect(await ask({ ...answer, available_slots: [slot(day(4), 9), slot(day(4), 10)] })).toEqual({ isKept: true })
  await ask({ ...answer, email: 'ana@nordhem.example', available_slots: [slot(day(5), 13)] })
  const answers = (who: typeof client) => who.from('mail_group_participants').select('email, available_slots')
  expect((await answers(client)).data).toEqual([{ email: 'ana@nordhem.example', available_slots: [slot(day(5), 13)] }])
  expect((await answers(people.editor.client)).data).toEqual([])

  const wrong = [{ available_slots: [] }, { available_slots: [slot(day(20), 9)] }, { name: '' }]
  for (const part of wrong) {
    expect(await ask({ ...answer, available_slots: [slot(day(4), 9)], ...part })).toEqual({ refused: 400 })
  }
  await client
    .from('mail_scheduling_sessions')
    .update({ first_day: day(-8) })
    .eq('id', session.id)
    .throwOnError()
  expect(await ask({ action: 'view' })).toEqual({ refused: 404 })
})
