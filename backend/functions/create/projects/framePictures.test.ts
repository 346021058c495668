/*
 * Follows the pictures of one design's frames through storage: who may upload, download and remove
 * them as roles and grants change, and that they vanish when the design is erased. The steps build
 * on each other, since the guest is first without a grant, then viewer, then editor, then without
 * one again.
 */
import { expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

const bucket = 'rasterized-nodes'

it('shows pictures of frames to whoever sees the design, takes them from whoever may change it, and they go with it', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'auditor')
  const { owner, editor, auditor } = people
  const [stranger, guest] = [await newPerson('Ingrid'), await newPerson('Pål')]
  type Person = typeof stranger
  const id = crypto.randomUUID()
  const pages = [{ id: 'p1', name: 'Shop', width: 100, height: 50, elements: [] }]
  await askProjects(owner, 'POST', { id, name: 'Shop', workspace_id: workspaceId, pages, product_mode: 'quellis' })
  // The path carries workspace and design id, and both must fit together; the second argument lets
  // a test put a foreign workspace in front of a real design.
  const place = (name: string, workspace = workspaceId) => `${workspace}/workspace_design_projects/${id}/${name}`
  const stores = async ({ client }: Person, path: string) => {
    const picture = new Blob(['picture'], { type: 'image/webp' })
    return (await client.storage.from(bucket).upload(path, picture)).error === null
  }
  const sees = async ({ client }: Person, path: string) =>
    (await client.storage.from(bucket).download(path)).error === null
  const share = (role: string) =>
    callFunction(owner.client, 'grant-design-access', { design_id: id, email: guest.email, role, notify: false })

  const first = place('frame-1.a')
  expect(await stores(editor, first)).toBe(true)
  // The auditor belongs to the team but may not change designs, and the guest has not been invited
  // yet.
  for (const other of [auditor, stranger, guest]) expect(await stores(other, place('frame-1.b'))).toBe(false)
  expect([await sees(owner, first), await sees(auditor, first)]).toEqual([true, true])
  expect([await sees(stranger, first), await sees(guest, first)]).toEqual([false, false])
  // Below the id of a design, but in the folder of others, or of no design at all.
  for (const path of [place('frame-1.a', crypto.randomUUID()), `${workspaceId}/frame-1.a`])
    expect(await stores(owner, path)).toBe(false)

  await share('viewer')
  expect([await sees(guest, first), await stores(guest, place('frame-2.a'))]).toEqual([true, false])
  await share('editor')
  const second = place('frame-2.a')
  expect(await stores(guest, second)).toBe(true)
  await owner.client.from('canvas_design_collaborators').delete().eq('design_id', id).throwOnError()
  // The guest uploaded this picture, but having done so gives no access once the grant is gone.
  expect(await sees(guest, second)).toBe(false)

  // What a colleague has drawn is replaced by whoever changes the frame next.
  await auditor.client.storage.from(bucket).remove([first])
  // The auditor's removal is judged by its effect, as its own answer is not checked: the picture
  // is still there.
  expect(await sees(owner, first)).toBe(true)
  await owner.client.storage.from(bucket).remove([first])
  expect(await sees(owner, first)).toBe(false)

  // Erasing takes only what already lies in the bin, so the delete has to come first.
  await askProjects(owner, 'PATCH', { ids: [id], action: 'delete' })
  await askProjects(owner, 'PATCH', { ids: [id], action: 'erase' })
  // The time passed in lies 61 minutes ahead of now.
  await runJobs('remove-files', new Date(Date.now() + 3_660_000), workspaceId)
  // The jobs of another test may have taken this one along, and not be through with it.
  const left = async () => (await backendItself().storage.from(bucket).list(place('').slice(0, -1))).data
  await expect.poll(left).toEqual([])
})
