/*
 * Tests who may own, change or take away a phone number, mostly by writing to the tables directly
 * as different people. A number is kept in two tables, one for managing it and one for calling
 * from it, and the tests check that both name the same owner after each change. Some forbidden
 * writes fail with a Postgres code, while others pass without an error and change nothing, so the
 * rows are read again afterwards.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'

/**
 * The random part is filled up with zeros to seven digits, so 42 gives +447720000042.
 */
const newNumber = () => `+44772${String(Math.floor(Math.random() * 1e7)).padStart(7, '0')}`

/**
 * Writes the number to the calling table alone; the managed row that read() expects has to appear
 * by itself.
 */
async function newCompany() {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const phone_number = newNumber()
  const row = { workspace_id: workspaceId, phone_number, country_code: 'GB', assigned_to: people.owner.userId }
  await backendItself().from('user_phone_numbers').insert(row).throwOnError()
  // Reads with the backend's rights, so the result shows what is stored and not what a person may
  // see. Each call reads anew, and a missing row in either table throws.
  const read = async () => {
    const [managed, called] = await Promise.all([
      backendItself().from('phone_numbers').select().eq('phone_number', phone_number).single().throwOnError(),
      backendItself().from('user_phone_numbers').select().eq('phone_number', phone_number).single().throwOnError(),
    ])
    return {
      id: managed.data.id,
      callId: called.data.id,
      owners: [managed.data.owner_user_id, called.data.assigned_to],
    }
  }
  return { workspaceId, people, phone_number, read }
}

it('has one owner for a number, wherever an administrator gives it away', async () => {
  const { people, read } = await newCompany()
  const { owner, editor } = people
  const { id, callId, owners } = await read()
  expect(owners).toEqual([owner.userId, owner.userId])
  const { client } = owner
  // The change is made in the managed table and must reach the calling table. The next update goes
  // the other way, and there null takes the owner away in both.
  await client.from('phone_numbers').update({ owner_user_id: editor.userId }).eq('id', id).throwOnError()
  expect((await read()).owners).toEqual([editor.userId, editor.userId])
  await client.from('user_phone_numbers').update({ assigned_to: null }).eq('id', callId).throwOnError()
  expect((await read()).owners).toEqual([null, null])

  const { people: others } = await newTeam('owner')
  // 23503 is the Postgres code for a broken foreign key: the new owner has to belong to the
  // workspace, even when an administrator asks.
  const stranger = client.from('phone_numbers').update({ owner_user_id: others.owner.userId }).eq('id', id)
  expect((await stranger).error?.code).toBe('23503')
  // The result is not looked at, because a row that the editor may not change is simply not
  // matched. The reading after it shows that the number still has no owner.
  await editor.client.from('phone_numbers').update({ owner_user_id: editor.userId }).eq('id', id)
  expect((await read()).owners).toEqual([null, null])
})

it('lets nobody claim a number, or say what the provider says of it', async () => {
  const { workspaceId, people, phone_number, read } = await newCompany()
  const { client } = people.owner
  const claimed = { workspace_id: workspaceId, phone_number: newNumber(), verification_status: 'verified' }
  expect((await client.from('phone_numbers').insert(claimed)).error?.code).toBe('42501')
  const { id } = await read()
  // The update itself succeeds, yet none of the three values is taken over. They are compared with
  // the first state below.
  const forged = { phone_number: newNumber(), provider_sid: 'PN1', verification_status: 'verified' }
  await client.from('phone_numbers').update(forged).eq('id', id).throwOnError()
  const { data } = await client.from('phone_numbers').select().eq('id', id).single().throwOnError()
  expect(data).toMatchObject({ phone_number, provider_sid: null, verification_status: null })
  const { workspaceId: another } = await newTeam('owner')
  // A function, because each try has to be a request of its own. The first fails since a number
  // can belong to one workspace at a time; after the delete the same insert goes through.
  const give = () => backendItself().from('user_phone_numbers').insert({ workspace_id: another, phone_number })
  expect((await give()).error?.code).toBe('23505')
  await backendItself().from('user_phone_numbers').delete().eq('phone_number', phone_number).throwOnError()
  await give().throwOnError()
})

it('takes the platform’s number of a country away for administrators of the workspace alone', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const row = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    country_code: 'NO',
    platform_inbound_number: newNumber(),
  }
  const numbers = backendItself().from('workspace_platform_numbers')
  await numbers.insert(row).throwOnError()
  // Takes the person as its argument, so the same call can be tried by an editor, by the owner of
  // another workspace and by the rightful owner.
  const clear = ({ client }: typeof people.owner) => client.rpc('clear_platform_region_number', { p_region_id: row.id })
  const { people: others } = await newTeam('owner')
  expect([(await clear(people.editor)).error?.code, (await clear(others.owner)).error?.code]).toEqual([
    '42501',
    '42501',
  ])
  // Whoever could type a number here would keep all others from it.
  const typed = { workspace_id: workspaceId, country_code: 'GB', platform_inbound_number: newNumber() }
  expect((await people.owner.client.from('workspace_platform_numbers').insert(typed)).error?.code).toBe('42501')
  await clear(people.owner).throwOnError()
  // The row itself stays and only its number is emptied.
  const { data } = await numbers.select('platform_inbound_number').eq('id', row.id).single().throwOnError()
  expect(data.platform_inbound_number).toBeNull()
  // What the account holds is compared by those who run the platform.
  expect(await callFunction(people.owner.client, 'admin-phone-reconcile', { action: 'compare' })).toEqual({
    refused: 403,
  })
})
