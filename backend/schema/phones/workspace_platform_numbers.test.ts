import { afterAll, expect, it } from 'vitest'
import { backendItself, newOperator, newPerson, newTeam, runJobs, sentTo } from '~/tools/testPeople'

const country_code = 'QX'
const regions = () => backendItself().from('platform_telecom_regions')
afterAll(async () => {
  await regions().delete().eq('country_code', country_code)
})

it('gives the number of a country to whoever has one there, and tells those who waited for it', async () => {
  const [operator, waiting, team] = await Promise.all([newOperator(), newPerson(), newTeam('owner')])
  const { client } = team.people.owner
  const workspace_id = team.workspaceId
  const own = { workspace_id, country_code, phone_number: '+99912345', provider: 'external' }
  await backendItself()
    .from('phone_numbers')
    .insert({ ...own, verification_status: 'verified' })
    .throwOnError()
  const wish = { country_code, country_name: 'Quxland', preferred_contact_method: 'email' }
  await waiting.client.from('phone_region_interest').insert([wish, wish]).throwOnError()
  const region = { country_code, country_name: 'Quxland', default_sender_number: '+999100', is_enabled: false }
  await regions().upsert(region, { onConflict: 'country_code' }).throwOnError()
  const { data: interest } = await operator.client.rpc('phone_interest').throwOnError()
  expect(interest).toContainEqual({ country_code, country_name: 'Quxland', waiting: 1, calls: [] })

  const change = (values: object) =>
    operator.client.from('platform_telecom_regions').update(values).eq('country_code', country_code).throwOnError()
  const read = async () => {
    const numbers = client.from('workspace_platform_numbers').select('id, platform_inbound_number')
    const { data } = await numbers.eq('workspace_id', workspace_id).throwOnError()
    return data
  }
  expect(await read()).toEqual([])
  await change({ is_enabled: true })
  const [given] = await read()
  expect(given?.platform_inbound_number).toBe('+999100')
  await runJobs('tell-of-region')
  await change({ phone_format_hint: 'Five digits' })
  await runJobs('tell-of-region')
  expect((await sentTo(waiting.email)).filter(({ subject }) => subject.includes('Quxland'))).toHaveLength(1)

  // Another sender takes its place, but not where it was removed.
  const p_region_id = given?.id ?? ''
  await change({ default_sender_number: '+999200' })
  expect((await read())[0]?.platform_inbound_number).toBe('+999200')
  await client.rpc('clear_platform_region_number', { p_region_id }).throwOnError()
  await change({ default_sender_number: '+999300' })
  expect((await read())[0]?.platform_inbound_number).toBeNull()
  expect((await waiting.client.rpc('add_platform_region_number', { p_region_id })).error?.code).toBe('42501')
  await client.rpc('add_platform_region_number', { p_region_id }).throwOnError()
  expect((await read())[0]?.platform_inbound_number).toBe('+999300')
})
