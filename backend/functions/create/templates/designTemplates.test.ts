import { beforeAll, expect, it } from 'vitest'
import { askProjects, callFunction, newTeam } from '~/tools/testPeople'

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

const name = { id: 'name', type: 'text', text: 'Ida', mergeTag: 'guest', mergeField: 'Name' }
const page = { id: 'p1', name: 'Front', width: 336, height: 193, elements: [name, { id: 'cup', type: 'circle' }] }
const card = { project_type: 'design', name: 'Card', pages: [page] }
const inMillimetres = { source_px_per_inch: 96, source_unit: 'mm' }

it('makes a draft of pages, changes them without losing what its author allows, and copies all of it', async () => {
  const { owner, auditor } = team.people
  const id = crypto.randomUUID()
  const thumbnail_data = 'data:image/jpeg;base64,AAAA'
  const wish = { ...card, id, workspace_id: team.workspaceId, designMetadata: inMillimetres, thumbnail_data }
  expect(await ask(owner.client, 'POST', '', wish)).toEqual({ status: 200, body: { id } })
  expect(await ask(owner.client, 'POST', '', wish)).toEqual({ status: 200, body: { id } })
  const read = async (client = owner.client) => (await ask(client, 'GET', `id=${id}`)).body
  expect(await read()).toMatchObject({ status: 'draft', width: 89, height: 51, unit: 'mm', content: { pages: [page] } })
  expect((await ask(auditor.client, 'GET', `id=${id}`)).status).toBe(404)

  // The page makes its design when it is first opened.
  const design = { id, name: 'Card', workspace_id: team.workspaceId, book_type: 'template', pages: [page] }
  await askProjects(owner, 'POST', { ...design, designMetadata: inMillimetres })
  await ask(owner.client, 'PUT', `id=${id}`, { designMetadata: { template_permission: { design_print: 'deny' } } })
  const changed = { pages: [page, { ...page, id: 'p2' }], name: 'Guest card', category: 'Cards', status: 'published' }
  expect((await ask(owner.client, 'PUT', `id=${id}`, changed)).status).toBe(200)
  expect(await read(auditor.client)).toMatchObject({
    name: 'Guest card',
    status: 'published',
    category: 'Cards',
    page_count: 2,
    restrictions: { design_print: 'deny' },
    thumbnail_url: expect.stringContaining(`${id}/template-`),
  })
  expect((await ask(auditor.client, 'PUT', `id=${id}`, { name: 'Mine' })).status).toBe(403)

  const copy = crypto.randomUUID()
  await callFunction(owner.client, 'save-template', { id: copy, design_id: id, name: 'Guest card (copy)' })
  const { body } = await ask(owner.client, 'GET', `id=${copy}`)
  expect(body).toMatchObject({ status: 'draft', page_count: 2, restrictions: { design_print: 'deny' } })

  const fields = await callFunction(owner.client, 'template-placeholders-api', {
    template_id: id,
    content: { pages: [page] },
  })
  expect(fields).toMatchObject({ pages: [{ pageName: 'Front', placeholders: [{ elementId: 'name', tag: 'guest' }] }] })
})

it('hands out stored content to those who may read its project, and to nobody else', async () => {
  const { owner } = team.people
  const id = crypto.randomUUID()
  await askProjects(owner, 'POST', { id, name: 'Card', workspace_id: team.workspaceId, pages: [page] })
  const storageKey = `${team.workspaceId}/${id}/first.json`
  const file = new Blob([JSON.stringify({ pages: [page] })], { type: 'application/json' })
  await owner.client.storage.from('design-content').upload(storageKey, file)
  await askProjects(owner, 'PATCH', { id, action: 'bump-version', content_storage_key: storageKey, based_on: null })
  expect(await callFunction(owner.client, 'studio-storage-proxy', { storageKey })).toMatchObject({
    content: { pages: [{ id: 'p1' }] },
  })
  const stranger = (await newTeam('owner')).people.owner
  expect(await callFunction(stranger.client, 'studio-storage-proxy', { storageKey })).toEqual({ refused: 404 })
})
