import { beforeAll, expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'auditor'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'auditor')
})

const pages = [{ id: 'p1', name: 'Cup', width: 100, height: 50, elements: [] }]
async function newProject(name: string, project_type = 'design') {
  const id = crypto.randomUUID()
  await askProjects(team.people.owner, 'POST', { id, name, workspace_id: team.workspaceId, pages, project_type })
  return id
}

const change = (who: 'owner' | 'editor' | 'auditor', action: string, projectIds: string[]) =>
  callFunction(team.people[who].client, 'studio-project-lifecycle', { action, projectIds })

const counts = async () => {
  const counting = team.people.owner.client.rpc('count_projects', { p_workspace_id: team.workspaceId })
  const { data } = await counting.throwOnError()
  return Object.fromEntries(data.map(({ kind, count }) => [kind, count]))
}

it('archives projects of several kinds with their files, and names those that somebody may not change', async () => {
  const { owner } = team.people
  const [poster, photo] = [await newProject('Poster'), await newProject('Photo', 'photo')]
  const file = { source_integration: 'design_editor', source_id: poster, name: 'Poster', user_id: owner.userId }
  await owner.client
    .from('assets')
    .insert({ ...file, workspace_id: team.workspaceId })
    .throwOnError()
  const stateOfFile = async () =>
    (await owner.client.from('assets').select('state').eq('source_id', poster).single().throwOnError()).data.state

  const ids = [poster, photo]
  expect(await change('auditor', 'archive', ids)).toMatchObject({ updated: 0, skipped: ids })
  expect(await change('editor', 'archive', ids)).toMatchObject({ success: true, updated: 2, skipped: [] })
  expect(await stateOfFile()).toBe('archived')
  expect(await counts()).toMatchObject({ archived: 2 })

  // In the bin it is found like all others, and comes back to the archive.
  await change('editor', 'trash', [poster])
  expect([await counts(), await stateOfFile()]).toMatchObject([{ archived: 1, bin: 1 }, 'deleted'])
  await change('editor', 'restore', [poster])
  expect([await counts(), await stateOfFile()]).toMatchObject([{ archived: 2 }, 'archived'])

  await owner.client.from('assets').update({ state: 'active' }).eq('source_id', poster).throwOnError()
  expect(await counts()).toMatchObject({ archived: 1, design: 1 })
})

it('lists projects in pages, also those of one kind, and those in the bin', async () => {
  const [letter, note] = [await newProject('Letter', 'document'), await newProject('Note', 'document')]
  await change('owner', 'trash', [letter])
  const list = async (more: string) => {
    const { total, projects } = await askProjects(
      team.people.owner,
      'GET',
      `?workspace_id=${team.workspaceId}&project_type=document${more}`,
    )
    return [total, projects?.map(({ id }: { id: string }) => id)]
  }
  expect(await list('')).toEqual([1, [note]])
  expect(await list('&trashed=true')).toEqual([1, [letter]])
  expect(await list('&include_trashed=true')).toEqual([2, [note, letter]])
  expect(await list('&include_trashed=true&limit=1&offset=1')).toEqual([2, [letter]])
  expect(await list('&include_trashed=true&count_only=true')).toEqual([2, undefined])
})

it('counts as unused what nobody has opened for half a year, which moving it does not change and opening it does', async () => {
  const row = () => backendItself().from('workspace_design_projects')
  const longAgo = new Date(Date.now() - 200 * 24 * 3_600_000).toISOString()
  const old = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Old poster', updated_at: longAgo }
  await row().insert(old).throwOnError()
  expect(await counts()).toMatchObject({ unused: 1 })
  await change('editor', 'archive', [old.id])
  expect(await counts()).not.toHaveProperty('unused')
  await change('editor', 'unarchive', [old.id])
  expect(await counts()).toMatchObject({ unused: 1 })

  const edited = async () => (await row().select('updated_at').eq('id', old.id).single().throwOnError()).data.updated_at
  const before = await edited()
  await askProjects(team.people.editor, 'GET', `?id=${old.id}&glance=true`)
  expect(await counts()).toMatchObject({ unused: 1 })
  await askProjects(team.people.editor, 'PATCH', { id: old.id, action: 'open' })
  expect(await counts()).not.toHaveProperty('unused')
  expect(await edited()).toBe(before)
})
