import { expect, it } from 'vitest'
import { profileFields } from '~/packages/core/phones/businessProfile'
import { callFunction, newTeam } from '~/tools/testPeople'
import { followRegistration } from './followRegistration'
import type { Done } from './registrationSteps'

const profile = Object.fromEntries(profileFields.map((name) => [name, 'kiln'])) as Parameters<
  typeof followRegistration
>[0]

it('registers a company step by step, and goes on where it was', async () => {
  const kept: Done[] = []
  const keep = async (done: Done) => kept.push({ ...done })
  expect(await followRegistration(profile, {}, keep)).toEqual({ status: 'approved' })
  const whole = kept.length
  expect(await followRegistration(profile, kept[5]!, keep)).toEqual({ status: 'approved' })
  expect(kept.length - whole).toBe(whole - 6)
  const refused = { ...profile, legal_name: 'unknown company' }
  expect(await followRegistration(refused, {}, keep)).toEqual({ status: 'failed', problem: 'No such company' })
})

it('names what is missing, fills in what is known, and keeps what a colleague has written', async () => {
  const { workspaceId, people } = await newTeam('owner', 'admin', 'editor')
  const { client } = people.owner
  const save = (who: typeof people.owner, changes: object) =>
    who.client
      .from('tenant_telecom_kyc')
      .upsert({ workspace_id: workspaceId, ...changes }, { onConflict: 'workspace_id' })
  await save(people.owner, { legal_name: 'Test kiln AS' }).throwOnError()
  await save(people.admin, { city: 'Oslo' }).throwOnError()
  const { ok, missingFields } = await callFunction(client, 'telecom-register-a2p', { workspaceId })
  expect([ok, missingFields.includes('street'), missingFields.includes('city')]).toEqual([false, true, false])
  const { data } = await people.admin.client
    .from('tenant_telecom_kyc')
    .select('legal_name, city')
    .single()
    .throwOnError()
  expect(data).toEqual({ legal_name: 'Test kiln AS', city: 'Oslo' })
  expect((await people.editor.client.from('tenant_telecom_kyc').select('id')).data).toEqual([])
  const known = await callFunction(client, 'extract-workspace-profile', { workspaceId, source: 'workspace' })
  expect(known.profile).toMatchObject({ legal_name: 'Test kiln', contact_first_name: 'owner' })
  expect((await callFunction(people.editor.client, 'telecom-register-a2p', { workspaceId })).refused).toBe(403)
})
