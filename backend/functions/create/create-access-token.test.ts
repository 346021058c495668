import { expect, it } from 'vitest'
import { askProjects, callFunction, newTeam } from '~/tools/testPeople'

it('opens a project on one website until somebody ends that, and gives it away only for whoever may share it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'auditor')
  const { owner, auditor } = people
  const project_id = crypto.randomUUID()
  await askProjects(owner, 'POST', { id: project_id, name: 'Autumn', workspace_id, pages: [] })
  const wish = { project_id, role: 'viewer', hours: null, allowed_origins: ['shop.example/menu'] }
  const create = (more: object = {}, { client } = owner) =>
    callFunction(client, 'create-access-token', { ...wish, ...more })

  const { id, token, expires_at } = await create()
  expect(expires_at).toBeNull()
  const isOpenFor = async (origin: string) => {
    const body = JSON.stringify({ token })
    const address = `${process.env.TEST_BACKEND}/functions/v1/validate-access-token`
    return (await fetch(address, { method: 'POST', headers: { origin }, body })).ok
  }
  expect([await isOpenFor('https://shop.example'), await isOpenFor('https://other.example')]).toEqual([true, false])
  const { data } = await owner.client.from('embed_access_tokens').select().eq('id', id).single().throwOnError()
  expect(JSON.stringify(data)).not.toContain(token)

  const change = (values: { role?: string; expires_at: string | null }) =>
    owner.client.from('embed_access_tokens').update(values).eq('id', id).select('role').single().throwOnError()
  await change({ expires_at: new Date().toISOString() })
  expect(await isOpenFor('https://shop.example')).toBe(false)
  expect((await change({ expires_at: null, role: 'editor' })).data).toEqual({ role: 'viewer' })
  expect(await isOpenFor('https://shop.example')).toBe(false)

  expect(await create({}, auditor)).toEqual({ refused: 403 })
  expect(await create({ allowed_origins: ['not a website'] })).toEqual({ refused: 400 })
})
