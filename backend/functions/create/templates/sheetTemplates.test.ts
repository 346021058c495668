import { beforeAll, expect, it } from 'vitest'
import { backendItself, newPerson, newTeam, runJobs } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'auditor'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'auditor')
})

type Client = (typeof team.people)['owner']['client']
async function ask(client: Client, method: string, query: string, body?: object) {
  const { data } = await client.auth.getSession()
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/templates-api?${query}`, {
    method,
    headers: { authorization: `Bearer ${data.session?.access_token}`, 'content-type': 'application/json' },
    body: body && JSON.stringify(body),
  })
  return { status: answer.status, body: await answer.json() }
}

const content = { activeSheetId: 'a', sheets: [{ id: 'a', name: 'Log', cells: { A1: { value: 'Kiln' } } }] }

it('saves a workbook as a template with its file, changes it, and hides it again', async () => {
  const { owner, auditor } = team.people
  const id = crypto.randomUUID()
  const wish = {
    id,
    workspace_id: team.workspaceId,
    project_type: 'sheet',
    name: 'Firing log',
    tags: ['Kiln'],
    content,
  }
  expect(await ask(owner.client, 'POST', '', { ...wish, status: 'published' })).toEqual({ status: 200, body: { id } })
  const read = async () => (await ask(auditor.client, 'GET', `id=${id}`)).body
  const first = await read()
  expect(first).toMatchObject({ name: 'Firing log', status: 'published', scope: 'tenant', page_count: 1 })
  const file = await auditor.client.storage.from('design-content').download(first.content_storage_key)
  expect(JSON.parse((await file.data?.text()) ?? '')).toEqual(content)

  // Details alone leave the content as it is; a new one takes its place.
  await ask(owner.client, 'PUT', `id=${id}`, { name: 'All firings' })
  expect(await read()).toMatchObject({
    name: 'All firings',
    content_storage_key: first.content_storage_key,
    tags: ['Kiln'],
  })
  await ask(owner.client, 'PUT', `id=${id}`, {
    content: { ...content, sheets: [...content.sheets, ...content.sheets] },
  })
  expect(await read()).toMatchObject({
    page_count: 2,
    content_storage_key: expect.not.stringContaining(first.content_storage_key),
  })
  await runJobs('remove-files', new Date(Date.now() + 3_660_000), team.workspaceId)
  const { data: left } = await owner.client.storage.from('design-content').list(`${team.workspaceId}/${id}`)
  expect(left).toHaveLength(1)

  expect((await ask(auditor.client, 'PUT', `id=${id}`, { name: 'Mine' })).status).toBe(403)
  await ask(owner.client, 'PUT', `id=${id}`, { status: 'draft' })
  expect((await ask(auditor.client, 'GET', `id=${id}`)).status).toBe(404)
})

it('takes nothing for the catalogue, nothing empty, and nothing into the workspaces of others', async () => {
  const wish = { workspace_id: team.workspaceId, project_type: 'sheet', name: 'Log', content }
  const { owner } = team.people
  expect((await ask(owner.client, 'POST', '', { ...wish, scope: 'master' })).status).toBe(403)
  expect((await ask(owner.client, 'POST', '', { ...wish, content: { sheets: [] } })).status).toBe(400)
  expect((await ask((await newPerson()).client, 'POST', '', wish)).status).toBe(403)
  const { data } = await owner.client.from('design_templates').select('id').eq('name', 'Log')
  expect(data).toEqual([])
})

it('offers a template of those who run the catalogue to every workspace, once it is published', async () => {
  const [operators, elsewhere, second] = await Promise.all([newTeam('owner'), newTeam('owner'), newPerson()])
  const [{ client, userId }, other] = [operators.people.owner, elsewhere.people.owner.client]
  const run = [userId, second.userId].map((user_id) => ({ user_id, role: 'super_admin' }))
  await backendItself().from('platform_users').insert(run).throwOnError()
  const id = crypto.randomUUID()
  const wish = { id, workspace_id: operators.workspaceId, project_type: 'sheet', name: 'Hours', content }
  expect((await ask(client, 'POST', '', { ...wish, scope: 'master' })).status).toBe(200)
  expect((await ask(other, 'GET', `id=${id}`)).status).toBe(404)
  await ask(client, 'PUT', `id=${id}`, { status: 'published' })
  const found = (await ask(other, 'GET', `id=${id}`)).body
  const file = await other.storage.from('design-content').download(found.content_storage_key)
  expect(JSON.parse((await file.data?.text()) ?? '')).toEqual(content)
  expect((await ask(other, 'PUT', `id=${id}`, { name: 'Mine' })).status).toBe(403)

  // Using it counts, and another one who runs the catalogue changes it from elsewhere.
  await other.rpc('count_template_use', { p_template_id: id }).throwOnError()
  const changes = { name: 'Working hours', status: 'draft', content }
  expect((await ask(second.client, 'PUT', `id=${id}`, changes)).status).toBe(200)
  expect((await ask(second.client, 'GET', `id=${id}`)).body).toMatchObject({
    name: 'Working hours',
    status: 'draft',
    use_count: 1,
  })
  expect((await ask(other, 'GET', `id=${id}`)).status).toBe(404)
  expect((await ask(second.client, 'DELETE', `id=${id}`)).status).toBe(200)
  expect((await ask(client, 'GET', `id=${id}`)).status).toBe(404)
})
