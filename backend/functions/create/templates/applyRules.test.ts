import { beforeAll, expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'auditor'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'auditor')
})

const elements = [
  { id: 'name', type: 'text', text: 'Ida' },
  { id: 'ground', type: 'rectangle' },
]

async function newTemplate(publish: boolean) {
  const { owner } = team.people
  const [design_id, id] = [crypto.randomUUID(), crypto.randomUUID()]
  const pages = [{ id: 'p1', name: 'Front', width: 100, height: 100, elements }]
  const designMetadata = {
    template_permission: { design_print: 'deny' },
    element_permissions: { name: { email: true } },
  }
  await askProjects(owner, 'POST', {
    id: design_id,
    name: 'Badge',
    workspace_id: team.workspaceId,
    pages,
    designMetadata,
  })
  await callFunction(owner.client, 'save-template', { id, design_id, name: 'Badge' })
  if (publish) await callFunction(owner.client, 'save-template', { id, publish: true })
  return id
}

const body = {
  projectPerms: { design_share: 'deny' },
  defaultElementPerms: {},
  pagePerms: {},
  elementRules: [{ id: '1', selector: { byTag: 'text' }, permissions: { text_move: 'deny' } }],
}
const apply = (who: 'owner' | 'auditor', targets: string[], more: object = body) =>
  callFunction(team.people[who].client, 'apply-template-rules', {
    body: more,
    options: { mode: 'merge' },
    targets: targets.map((id) => ({ id })),
  })

const rowOf = async (id: string) => {
  const { data } = await backendItself()
    .from('design_templates')
    .select('permissions, project_data, pages')
    .eq('id', id)
    .single()
  return data
}

it('gives rules to drafts and published templates, each as a version, and nothing twice', async () => {
  const [draft, published] = [await newTemplate(false), await newTemplate(true)]
  const missing = crypto.randomUUID()
  expect(await apply('owner', [draft, published, missing])).toEqual({
    results: [
      { templateId: draft, status: 'success' },
      { templateId: published, status: 'success' },
      { templateId: missing, status: 'error', reason: 'This project no longer exists' },
    ],
  })
  for (const id of [draft, published]) {
    // oxlint-disable-next-line no-await-in-loop
    expect(await rowOf(id)).toMatchObject({
      permissions: { design_print: 'deny', design_share: 'deny' },
      project_data: { element_permissions: { name: { email: true, text_move: 'deny' } } },
    })
  }
  const versions = backendItself().from('design_versions').select('version_number').eq('design_id', published)
  expect((await versions.order('version_number')).data?.length).toBeGreaterThan(1)
  expect(await apply('owner', [published])).toEqual({ results: [{ templateId: published, status: 'skipped' }] })
})

it('changes nothing for people without the right, and gives up on patterns that never end', async () => {
  const id = await newTemplate(true)
  expect(await apply('auditor', [id])).toMatchObject({
    results: [{ status: 'error', reason: 'You may not change this project' }],
  })
  const selector = { byContentMatch: '^(([a-z])+.)+[A-Z]([a-z])+$' }
  const long = [{ id: 'long', type: 'text', text: 'a'.repeat(60) }]
  await backendItself()
    .from('design_templates')
    .update({ pages: [{ id: 'p1', name: '', width: 9, height: 9, elements: long }] })
    .eq('id', id)
  const endless = { ...body, elementRules: [{ id: '1', selector, permissions: { move: 'deny' } }] }
  expect(await apply('owner', [id], endless)).toMatchObject({ results: [{ status: 'error' }] })
  expect(await rowOf(id)).toMatchObject({ permissions: { design_print: 'deny' } })
})
