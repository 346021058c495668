/*
 * Checks how folders decide where projects lie and who sees them, by calling the backend as
 * members of one team with different roles. The helpers create projects and folders, move them and
 * list them, each acting as the person named. The tests share that team and its workspace, so each
 * makes folders and projects of its own and compares ids, not names. Where rows must vanish for
 * good, or groups must exist, the tests write to the tables through backendItself instead of a
 * member's client.
 */
import { beforeAll, expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'auditor'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'auditor')
})

const pages = [{ id: 'p1', name: 'Cup', width: 100, height: 50, elements: [] }]
type Who = 'owner' | 'editor'

async function newProject(who: Who, name: string, more = {}) {
  const id = crypto.randomUUID()
  await askProjects(team.people[who], 'POST', { id, name, workspace_id: team.workspaceId, pages, ...more })
  return id
}

async function newFolder(who: Who, name: string, more = {}): Promise<string> {
  const wanted = { operation: 'create', workspace_id: team.workspaceId, name, ...more }
  return (await callFunction(team.people[who].client, 'dam-folder-operations', wanted)).folder.id
}

/**
 * All ids go to the same target; null stands for the top level, outside any folder.
 */
const move = (who: Who, ids: string[], folder_id: string | null) =>
  callFunction(team.people[who].client, 'studio-project-lifecycle', {
    action: 'move',
    projects: ids.map((id) => ({ id, folder_id })),
  })

/**
 * Without a folder id the argument is undefined and drops out of the request, which lists the top
 * level.
 */
const idsIn = async (who: Who, p_folder_id?: string) => {
  const found = team.people[who].client.rpc('projects_in_folder', { p_workspace_id: team.workspaceId, p_folder_id })
  const { data } = await found.select<string, { id: string }>('id').throwOnError()
  return data.map(({ id }) => id)
}

it('moves projects of several kinds at once, tells where each came from, and leaves what it may not move', async () => {
  const [fair, old] = [await newFolder('owner', 'Spring fair'), await newFolder('owner', 'Old fairs')]
  const poster = await newProject('owner', 'Poster', { folder_id: old })
  const letter = await newProject('editor', 'Letter', { project_type: 'document' })
  const nothing = crypto.randomUUID()
  // The id that belongs to no project is reported as skipped and does not stop the other two. The
  // editor may move the owner's poster too.
  expect(await move('editor', [poster, letter, nothing], fair)).toMatchObject({
    moved: expect.arrayContaining([
      expect.objectContaining({ id: poster, came_from: old }),
      expect.objectContaining({ id: letter, came_from: null }),
    ]),
    skipped: [nothing],
  })
  // Both sides are sorted because the order of the listing is not part of what is checked.
  expect((await idsIn('owner', fair)).toSorted()).toEqual([poster, letter].toSorted())
  // At the top it would be open to its author alone.
  expect(await move('owner', [poster, letter], null)).toMatchObject({ moved: [{ id: poster }], skipped: [letter] })
})

it('shows what lies in a deleted folder one level up, until that comes back, and leaves it there', async () => {
  const fair = await newFolder('owner', 'Fairs')
  const spring = await newFolder('owner', 'Spring', { parent_id: fair })
  const poster = await newProject('owner', 'Poster', { folder_id: spring })
  const bin = (id: string, operation: 'delete' | 'restore') =>
    callFunction(team.people.owner.client, 'dam-folder-operations', {
      operation,
      workspace_id: team.workspaceId,
      folder_id: id,
    })
  // The inner folder goes first, so the poster climbs one level at a time: from Spring to Fairs,
  // then to the top once Fairs is gone as well. The project itself is never moved, which is why
  // restoring both folders finds it in Spring again.
  await bin(spring, 'delete')
  expect(await idsIn('owner', fair)).toEqual([poster])
  await bin(fair, 'delete')
  expect(await idsIn('owner')).toContain(poster)
  await bin(fair, 'restore')
  await bin(spring, 'restore')
  expect(await idsIn('owner', spring)).toEqual([poster])
  // Unlike the delete operation, this removes the row itself, so nothing can be restored and the
  // poster has to end up in the parent folder.
  await backendItself().from('folders').delete().eq('id', spring).throwOnError()
  expect(await idsIn('owner', fair)).toEqual([poster])
})

it('closes what lies in a folder for others, with its files, and hands it to its maker when the folder goes', async () => {
  const { owner, editor } = team.people
  const group = crypto.randomUUID()
  const backend = backendItself()
  await backend.from('user_groups').insert({ id: group, workspace_id: team.workspaceId, name: 'Board' }).throwOnError()
  // Nobody is put into the group, so the editor is shut out while the owner, who made the folder,
  // still sees it.
  const closed = await newFolder('owner', 'For the board', { visible_to_groups: [group] })
  const plan = await newProject('owner', 'Plan', { folder_id: closed })
  const path = `${team.workspaceId}/${plan}/plan.json`
  const files = owner.client.storage.from('design-content')
  await files.upload(path, new Blob(['{}'], { type: 'application/json' }))
  // Answers a pair: whether the project's row is visible, and whether its file can be downloaded.
  // Row and file are guarded separately, so both have to be asked.
  const isSeen = async ({ client }: typeof editor) => {
    const { data } = await client.from('studio_projects').select('id').eq('id', plan).throwOnError()
    const file = await client.storage.from('design-content').download(path)
    return [data.length > 0, file.error === null]
  }
  expect(await isSeen(owner)).toEqual([true, true])
  expect(await isSeen(editor)).toEqual([false, false])
  const mine = await newProject('editor', 'Mine')
  // Being the author of a project is not enough: the target folder must be open to the mover too.
  expect(await move('editor', [mine], closed)).toMatchObject({ moved: [], skipped: [mine] })
  // With the folder goes the restriction that hid the plan, yet the plan must not become visible
  // to the editor.
  await backend.from('folders').delete().eq('id', closed).throwOnError()
  expect(await isSeen(owner)).toEqual([true, true])
  expect(await isSeen(editor)).toEqual([false, false])
})

it('moves a design with its file, and opens nothing to others that was closed to them', async () => {
  const { owner, editor, auditor } = team.people
  const [fair, group] = [await newFolder('owner', 'Summer fair'), crypto.randomUUID()]
  await backendItself()
    .from('user_groups')
    .insert({ id: group, workspace_id: team.workspaceId, name: 'Jury' })
    .throwOnError()
  const closed = await newFolder('owner', 'For the jury', { visible_to_groups: [group] })
  const design = await newProject('owner', 'Banner')
  const wanted = { p_workspace_id: team.workspaceId, p_user_id: owner.userId }
  const { data: personal } = await owner.client.rpc('ensure_personal_folder', wanted).throwOnError()
  const row = { workspace_id: team.workspaceId, source_integration: 'design_editor', source_id: design, name: 'Banner' }
  // This asset is tied to the design through source_id, and starts in the owner's personal folder.
  // From here on a move of either one has to carry the other along.
  await owner.client
    .from('assets')
    .insert({ ...row, user_id: owner.userId, folder_id: personal })
    .throwOnError()
  // Answers the folder of the asset first, then that of the project.
  const places = async () => {
    const file = await owner.client.from('assets').select('folder_id').eq('source_id', design).single().throwOnError()
    const project = owner.client.from('studio_projects').select('folder_id').eq('id', design).single().throwOnError()
    return [file.data.folder_id, (await project).data.folder_id]
  }
  // The error of the update is deliberately not looked at: a refused move shows in the places
  // staying as they were, as for the auditor below.
  const moveFile = async ({ client }: typeof owner, folder_id: string | null) => {
    await client.from('assets').update({ folder_id }).eq('source_id', design)
    return places()
  }
  expect(await moveFile(owner, fair)).toEqual([fair, fair])
  expect(await moveFile(auditor, null)).toEqual([fair, fair])
  expect(await moveFile(owner, null)).toEqual([null, null])
  expect(await moveFile(owner, fair)).toEqual([fair, fair])
  // A personal folder holds the asset only; the project then has no folder, hence null in second
  // place.
  expect(await moveFile(owner, personal)).toEqual([personal, null])
  expect(await moveFile(owner, closed)).toEqual([closed, closed])
  expect(await moveFile(owner, personal)).toEqual([personal, null])
  // The design came here from the closed folder, and having no folder now must not show it to the
  // editor.
  expect((await editor.client.from('studio_projects').select('id').eq('id', design)).data).toEqual([])
  await move('owner', [design], fair)
  expect(await places()).toEqual([fair, fair])
  // Moving the project to the top sends the asset to the personal folder, whereas moving the asset
  // to null left both at null.
  await move('owner', [design], null)
  expect(await places()).toEqual([personal, null])
})

it('keeps what was begun in a folder that is gone by now', async () => {
  // No folder has this random id, so the project has to appear at the top level instead of failing
  // or getting lost.
  const letter = { name: 'Letter', folder_id: crypto.randomUUID() }
  const id = await newProject('editor', letter.name, letter)
  expect(await idsIn('editor')).toContain(id)
})
