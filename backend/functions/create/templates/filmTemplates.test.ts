import { beforeAll, expect, it } from 'vitest'
import { askProjects, callFunction, newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'auditor'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'auditor')
})

const restrictions = { defaults: { usage: { download: 'restricted', share: 'disabled' }, image: { remove: false } } }
const film = { tracks: [], duration: 15_000, resolution: { width: 1080, height: 1920 }, restrictions }

async function newFilm(more = {}) {
  const { owner } = team.people
  const id = crypto.randomUUID()
  await askProjects(owner, 'POST', {
    id,
    name: 'Teaser',
    workspace_id: team.workspaceId,
    project_type: 'video',
    ...more,
  })
  return id
}

async function save(id: string, content: object) {
  const { owner } = team.people
  const content_storage_key = `${team.workspaceId}/${id}/${crypto.randomUUID()}.json`
  const file = new Blob([JSON.stringify(content)], { type: 'application/json' })
  await owner.client.storage.from('design-content').upload(content_storage_key, file)
  return askProjects(owner, 'PATCH', { id, action: 'bump-version', content_storage_key })
}

const templateOf = async (who: 'owner' | 'auditor', id: string) => {
  const rows = team.people[who].client.from('video_templates').select('*').eq('id', id)
  return (await rows.maybeSingle().throwOnError()).data
}

it('makes templates of films and of other templates, names, publishes and bins them', async () => {
  const { client } = team.people.owner
  const design_id = await newFilm()
  await save(design_id, film)
  const [id, copy] = [crypto.randomUUID(), crypto.randomUUID()]
  const ask = (wish: object) => callFunction(client, 'save-template', wish)
  await ask({ id, design_id, name: 'Fair teaser', tags: ['fair'], category: 'Events' })
  const { restrictions: _, ...plain } = film
  expect(await templateOf('owner', id)).toMatchObject({
    name: 'Fair teaser',
    tags: ['fair'],
    status: 'draft',
    duration_ms: 15_000,
    resolution_height: 1920,
    permissions: restrictions,
    project_data: plain,
  })
  expect(await templateOf('auditor', id)).toBeNull()
  await ask({ id, publish: true })
  await ask({ id, name: 'Spring fair' })
  expect(await templateOf('auditor', id)).toMatchObject({ name: 'Spring fair', tags: ['fair'], status: 'published' })
  await ask({ id: copy, design_id: id, name: 'Spring fair (copy)' })
  expect(await templateOf('owner', copy)).toMatchObject({ status: 'draft', permissions: restrictions })
  await ask({ id, publish: false })
  expect(await templateOf('auditor', id)).toBeNull()
  // A draft is as its film is saved.
  await save(id, { ...film, duration: 9000 })
  expect(await templateOf('owner', id)).toMatchObject({ duration_ms: 9000 })
})

it('holds films to the template that they begin from, whoever wants it otherwise', async () => {
  const { owner, editor } = team.people
  const row = { workspace_id: team.workspaceId, scope: 'tenant', project_type: 'video', name: 'Held' }
  const { data: template } = await editor.client
    .from('design_templates')
    .insert({ ...row, permissions: restrictions, project_data: { tracks: [] } })
    .select('id')
    .single()
    .throwOnError()
  const id = await newFilm({ source_template_id: template.id })
  const held = { restrictions, is_sharing_denied: true, book_type: 'restricted_design' }
  const changes = { restrictions: null, is_sharing_denied: false, book_type: 'design', template_rules: null }
  await owner.client.from('video_projects').update(changes).eq('id', id).throwOnError()
  const { data } = await owner.client.from('video_projects').select('*').eq('id', id).single()
  expect(data).toMatchObject({ ...held, template_rules: { design_download: 'restricted', design_share: 'deny' } })
  const wish = { id: crypto.randomUUID(), design_id: id, name: 'Mine' }
  expect(await callFunction(owner.client, 'save-template', wish)).toEqual({ refused: 403 })
  const asked = { workspace_id: team.workspaceId, entity_type: 'design_download', entity_id: id }
  const { data: approval } = await owner.client
    .from('workflow_approvals')
    .insert({ ...asked, approval_type: 'design_download', approver_ids: [owner.userId] })
    .select('approver_ids')
    .single()
    .throwOnError()
  expect(approval.approver_ids).toEqual([editor.userId])
})

it('copies a film only after a yes, where its template asks for one', async () => {
  const { owner, editor } = team.people
  const row = { workspace_id: team.workspaceId, scope: 'tenant', project_type: 'video', name: 'Asks first' }
  const permissions = { defaults: { usage: { duplicate: 'restricted' } } }
  const { data: template } = await editor.client
    .from('design_templates')
    .insert({ ...row, permissions, project_data: { tracks: [] } })
    .select('id')
    .single()
    .throwOnError()
  const copy_of = await newFilm({ source_template_id: template.id })
  const copy = () => askProjects(owner, 'POST', { id: crypto.randomUUID(), copy_of, name: 'Copy' })
  expect(await copy()).toMatchObject({ status: 403 })
  const asked = { workspace_id: team.workspaceId, entity_type: 'design_duplicate', entity_id: copy_of }
  const { data: approval } = await owner.client
    .from('workflow_approvals')
    .insert({ ...asked, approval_type: 'design_duplicate' })
    .select('id')
    .single()
    .throwOnError()
  expect(await copy()).toMatchObject({ status: 403 })
  await callFunction(editor.client, 'workflow-approval-action', { action: 'approve', approval_id: approval.id })
  expect(await copy()).toMatchObject({ status: 200, book_type: 'restricted_design' })
})

it('shows strangers neither templates nor films, whatever they name in their own', async () => {
  const [{ owner }, other] = [team.people, await newTeam('stranger')]
  const { stranger } = other.people
  const design_id = await newFilm()
  await save(design_id, film)
  const id = crypto.randomUUID()
  await callFunction(owner.client, 'save-template', { id, design_id, name: 'Ours' })
  await callFunction(owner.client, 'save-template', { id, publish: true })
  const { data: seen } = await stranger.client.from('video_templates').select('id').eq('id', id)
  expect(seen).toEqual([])
  const own = { workspace_id: other.workspaceId, name: 'Theirs', project_type: 'video' }
  const begun = await askProjects(stranger, 'POST', { ...own, id: crypto.randomUUID(), source_template_id: id })
  expect(begun.status).toBeGreaterThanOrEqual(400)
  expect(JSON.stringify(begun)).not.toContain('restricted')
  for (const wish of [
    { id, publish: false },
    { id, name: 'Mine' },
    { id: crypto.randomUUID(), design_id: id, name: 'Mine' },
  ])
    expect(await callFunction(stranger.client, 'save-template', wish)).toHaveProperty('refused')
  expect(await templateOf('owner', id)).toMatchObject({ name: 'Ours', status: 'published' })
})
