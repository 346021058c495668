import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor } from '~/tools/testPeople'

it('shows everybody a profile that is public, with the designs that its owner put there', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client, userId } = people.editor
  const [shown, other] = [crypto.randomUUID(), crypto.randomUUID()]
  const designs = [
    { id: shown, name: 'Autumn glazes' },
    { id: other, name: 'Only by a link' },
  ].map((design) => ({ ...design, workspace_id, is_public: true }))
  await client.from('workspace_design_projects').insert(designs).throwOnError()
  const change = (profile_updates: object) => callFunction(client, 'omnar-sdk-profile-update', { profile_updates })
  const username = `Åse ${userId.slice(0, 8)}`
  const address = `ase-${userId.slice(0, 8)}`
  const seen = async (p_username = address) =>
    (await newVisitor().rpc('public_profile', { p_username }).throwOnError()).data

  expect(await change({ username, phone: '22 33 44 55' })).toMatchObject({ username: address })
  expect(await seen()).toBeNull()
  const show = (by: typeof client, p_shown = true) => by.rpc('show_on_profile', { p_project_id: shown, p_shown })
  expect((await show(people.owner.client)).error?.code).toBe('42501')
  await show(client).throwOnError()
  expect(await seen()).toBeNull()
  await change({ is_profile_public: true })
  const profile = await seen()
  // Whatever a page asked for when it made a project, nothing is public before its owner says so.
  expect(profile).toMatchObject({ username: address, projects: [{ id: shown, name: 'Autumn glazes' }] })
  expect(JSON.stringify(profile)).not.toMatch(/22 33 44 55|Only by a link|@/)

  expect(
    await callFunction(people.owner.client, 'omnar-sdk-profile-update', { profile_updates: { username } }),
  ).toEqual({
    refused: 409,
  })
  await backendItself().from('memberships').delete().eq('user_id', userId).throwOnError()
  expect(await seen()).toMatchObject({ projects: [] })
})
