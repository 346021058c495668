/*
 * Tests who may change which fields of a profile, and who may see where somebody works for a
 * while. Changes go through the function 'omnar-sdk-profile-update', while temporary places are
 * written and read directly, so there the rules of the database are tested.
 */
import { expect, it } from 'vitest'
import { callFunction, newOperator, newPerson, newTeam } from '~/tools/testPeople'

it('changes known fields of the own profile, and nothing else', async () => {
  const { client, userId } = await newPerson()
  const update = (profile_updates: object) => callFunction(client, 'omnar-sdk-profile-update', { profile_updates })
  // Text is trimmed, and an empty optional field is stored as null.
  expect(await update({ job_title: ' Potter ', bio: '' })).toEqual({ job_title: 'Potter', bio: null })
  // An unknown field, somebody's id and a blank name are each refused. Unlike bio, the display
  // name cannot be emptied.
  const refused = [{ email: 'other@people.example' }, { user_id: crypto.randomUUID() }, { display_name: ' ' }]
  for (const updates of [...refused, { timezone: 'Mars/Olympus' }])
    expect(await update(updates)).toEqual({ refused: 400 })
  // The name is still the one from newPerson, so the refused changes left no trace.
  const { data } = await client.from('profiles').select('job_title, display_name').eq('user_id', userId).single()
  expect(data).toEqual({ job_title: 'Potter', display_name: 'Åse Lund' })
})

it('lets operators correct a profile by the same rules, and nobody else', async () => {
  const [person, stranger, operator] = await Promise.all([newPerson(), newPerson(), newOperator()])
  const correct = (client: typeof person.client, timezone: string) =>
    callFunction(client, 'omnar-sdk-profile-update', { user_id: person.userId, profile_updates: { timezone } })
  // A stranger gets 404 and not 403, which does not tell them whether the profile exists.
  expect(await correct(stranger.client, 'Europe/Oslo')).toEqual({ refused: 404 })
  // 'Oslo' lacks its region and is no valid time zone, for operators either.
  expect(await correct(operator.client, 'Oslo')).toEqual({ refused: 400 })
  expect(await correct(operator.client, 'Europe/Oslo')).toEqual({ timezone: 'Europe/Oslo' })
})

it('shows colleagues where somebody works for some days, and nobody else', async () => {
  const [{ people }, stranger] = await Promise.all([newTeam('owner', 'viewer'), newPerson()])
  const place = { city: 'Milan', timezone: 'Europe/Rome', start_date: '2026-06-02', end_date: '2026-06-06' }
  // The row names no person. The database fills in who inserts it, which the search by user_id
  // below relies on.
  await people.owner.client.from('profile_temporary_locations').insert(place).throwOnError()
  const seenBy = async ({ client }: typeof stranger) =>
    (await client.from('profile_temporary_locations').select('city').eq('user_id', people.owner.userId)).data
  expect(await seenBy(people.viewer)).toEqual([{ city: 'Milan' }])
  expect(await seenBy(stranger)).toEqual([])
  const moved = await people.viewer.client
    .from('profile_temporary_locations')
    .update({ city: 'Rome' })
    .eq('city', 'Milan')
    .select()
  // Row rules raise no error here. They leave the update no row to match, so an empty list is the
  // refusal.
  expect(moved.data).toEqual([])
})
