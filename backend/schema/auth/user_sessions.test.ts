import { expect, it } from 'vitest'
import { callFunction, newPerson, newTeam, newVisitor } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newPerson>>

/** One more device of a person. */
async function signInElsewhere({ email, password }: Person) {
  const phone = newVisitor()
  const { data } = await phone.auth.signInWithPassword({ email, password })
  return { phone, headers: { authorization: `Bearer ${data.session?.access_token}` } }
}

const devicesOf = async ({ client }: Person) => {
  const { data } = await client.from('user_sessions').select().is('revoked_at', null).throwOnError()
  return data
}

const isOut = async (headers: HeadersInit) =>
  (await fetch(`${process.env.TEST_BACKEND}/rest/v1/profiles`, { headers })).status === 401

it('lists the devices of a person, and signs one out for good', async () => {
  const person = await newPerson()
  const { headers } = await signInElsewhere(person)
  const here = JSON.parse(atob(person.session.access_token.split('.')[1] ?? '')).session_id
  const [other, ...more] = (await devicesOf(person)).filter((row) => row.session_token !== here)
  expect(more).toEqual([])
  const change = (values: object) => person.client.from('user_sessions').update(values).eq('id', other!.id).select()
  expect((await change({ ip_address: '192.0.2.1' })).error).toMatchObject({ code: '42501' })
  const end = { revoked_at: new Date().toISOString(), revoked_reason: 'user_revoked' }
  expect((await change(end)).data).toMatchObject([{ revoked_reason: 'user_revoked' }])
  expect(await isOut(headers)).toBe(true)
  expect(await devicesOf(person)).toMatchObject([{ id: here }])
  expect((await change({ revoked_at: null })).error).toMatchObject({ code: '42501' })
})

it('lets administrators see and end where members work in their workspace, and nobody else', async () => {
  const [team, others] = await Promise.all([newTeam('owner', 'editor'), newTeam('owner')])
  const { owner, editor } = team.people
  const { headers } = await signInElsewhere(editor)
  const list = { action: 'list', workspace_id: team.workspaceId }
  expect(await callFunction(editor.client, 'team-sessions', list)).toEqual({ refused: 403 })
  expect(await callFunction(others.people.owner.client, 'team-sessions', list)).toEqual({ refused: 403 })
  const { sessions } = await callFunction(owner.client, 'team-sessions', list)
  expect(sessions).toHaveLength(3)
  const { sessions: ofEditor } = await callFunction(owner.client, 'team-sessions', { ...list, user_id: editor.userId })
  expect(ofEditor).toHaveLength(2)

  const session_ids = [...ofEditor, ...(await devicesOf(others.people.owner))].map(({ id }) => id)
  const end = { action: 'end', workspace_id: team.workspaceId, session_ids }
  expect(await callFunction(owner.client, 'team-sessions', end)).toEqual({ ended: 2 })
  expect(await isOut(headers)).toBe(true)
  expect(await devicesOf(others.people.owner)).toHaveLength(1)
})
