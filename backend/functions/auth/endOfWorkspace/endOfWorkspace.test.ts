/*
 * Runs the deletion of a workspace from request to finished job against a real backend. Each test
 * asks for the deletion, follows the mailed link to confirm it, and then runs the
 * 'delete-workspace' job by hand. Between these steps the tests check who is refused, what members
 * still see, and what happens to the files of this and other workspaces.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs, sentTo } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'admin'>>>
type Member = Team['people']['owner']

/**
 * The typed name has to match that of the workspace. 'Test kiln' is what newTeam calls it, so
 * tests pass another name only to be refused.
 */
const ask = ({ client }: Member, workspaceId: string, mode: string, confirmName = 'Test kiln') =>
  callFunction(client, 'request-workspace-deletion', { workspaceId, mode, confirmName })
/**
 * Takes the token from the first mail that sentTo lists, so a request must have been accepted
 * before. Without a mail, the empty address makes new URL throw and the test fails here.
 */
const follow = async ({ client, email }: Member, confirm: boolean) => {
  const [mail] = await sentTo(email)
  const token = new URL(mail?.link.href ?? '').searchParams.get('token')
  return callFunction(client, 'confirm-workspace-deletion', { token, confirm })
}
/**
 * Asks as the backend and not as a member, since members stop seeing a workspace as soon as its
 * immediate deletion is confirmed, while its row is still there.
 */
const exists = async (id: string) => {
  const { data } = await backendItself().from('workspaces').select('id').eq('id', id).throwOnError()
  return data.length === 1
}
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000)

it('deletes a workspace 30 days after its owner has confirmed, unless they withdraw that', async () => {
  const { workspaceId, people } = await newTeam('owner', 'admin')
  const { owner, admin } = people
  expect(await ask(admin, workspaceId, 'standard')).toEqual({ refused: 403 })
  expect(await ask(owner, workspaceId, 'standard', 'Test')).toEqual({ refused: 400 })
  expect(await ask(owner, workspaceId, 'standard')).toMatchObject({ sentTo: owner.email })
  // Opening the link without confirming leaves the request at 'sent', which is why the same token
  // can still confirm it below.
  expect(await follow(owner, false)).toMatchObject({ name: 'Test kiln', status: 'sent' })
  const [mail] = await sentTo(owner.email)
  const token = new URL(mail?.link.href ?? '').searchParams.get('token')
  // The token is valid here, but the admin did not ask for the deletion and gets the same 404 as
  // for a dead link.
  expect(await callFunction(admin.client, 'confirm-workspace-deletion', { token })).toEqual({ refused: 404 })
  const confirmed = await follow(owner, true)
  // Rounding absorbs the moments between the update and this line: 29.9999 days count as 30.
  expect(Math.round((Date.parse(confirmed.delete_at) - Date.now()) / 86_400_000)).toBe(30)
  // A scheduled deletion blocks a further request, even one in the other mode.
  expect(await ask(owner, workspaceId, 'gdpr_immediate')).toEqual({ refused: 409 })

  const withdraw = (who: Member) => who.client.rpc('cancel_workspace_deletion_request', { p_workspace_id: workspaceId })
  expect((await withdraw(admin)).error).not.toBeNull()
  expect((await withdraw(owner)).error).toBeNull()
  // Day 31 lies past the planned day 30, so a job that was still in force would have deleted the
  // workspace by now.
  await runJobs('delete-workspace', inDays(31))
  expect(await exists(workspaceId)).toBe(true)
})

it('deletes a workspace at once with its files, and leaves others alone', async () => {
  const [{ workspaceId, people }, other] = await Promise.all([newTeam('owner', 'admin'), newTeam('owner')])
  const store = async ({ client }: Member, workspace: string) => {
    const { error } = await client.storage.from('assets').upload(`${workspace}/clay.txt`, new Blob(['clay']))
    if (error) throw error
  }
  await store(people.owner, workspaceId)
  // A file under the same name in another workspace shows later that only the folder of the
  // deleted one is emptied.
  await store(other.people.owner, other.workspaceId)
  // What frees its number or stands in the log when it is deleted finds neither then.
  const own = { workspace_id: workspaceId }
  await backendItself().from('invoices').insert([own, own]).throwOnError()
  await backendItself()
    .from('job_requisitions')
    .insert({ ...own, title: 'Glaze technician' })
    .throwOnError()
  await ask(people.owner, workspaceId, 'gdpr_immediate')
  expect(await follow(people.owner, true)).toMatchObject({ status: 'deleting' })
  // The job has not run yet. The admin sees no workspace already, because confirming sets
  // deleted_at at once in this mode.
  expect((await people.admin.client.from('workspaces').select('id')).data).toEqual([])
  await runJobs('delete-workspace')
  const files = async (workspace: string) => (await backendItself().storage.from('assets').list(workspace)).data?.length
  expect([await exists(workspaceId), await files(workspaceId)]).toEqual([false, 0])
  expect([await exists(other.workspaceId), await files(other.workspaceId)]).toEqual([true, 1])
})

// Two kinds of reference are covered: one inside a JSON file in storage, and one in a column of
// the database. Both have to point to a copy in the workspace that stays.
it('gives others copies of what they show of a workspace before it goes', async () => {
  const [gone, other] = await Promise.all([newTeam('owner'), newTeam('owner')])
  const backend = backendItself()
  const store = async (path: string) => {
    const file = new Blob(['glaze'], { type: 'image/png' })
    expect((await gone.people.owner.client.storage.from('photo-layers').upload(path, file)).error).toBeNull()
    return path
  }
  const isThere = async (path: string) => (await backend.storage.from('photo-layers').download(path)).error === null
  // The folder inside the workspace is named like the bucket, so the full address contains
  // 'photo-layers' twice.
  const name = `photo-layers/${crypto.randomUUID()}.png`
  const shown = await store(`${gone.workspaceId}/${name}`)
  // Nothing refers to this file, so it must vanish without leaving a copy.
  const hidden = await store(`${gone.workspaceId}/photo-layers/hidden.png`)
  const src = `/storage/v1/object/public/photo-layers/${shown}`
  const { owner } = other.people
  const photo = { id: crypto.randomUUID(), workspace_id: other.workspaceId, name: 'Vase' }
  const content_storage_key = `${photo.workspace_id}/${photo.id}/first.json`
  const file = new Blob([JSON.stringify({ layers: [{ src }] })], { type: 'application/json' })
  await owner.client.storage.from('design-content').upload(content_storage_key, file)
  await backend
    .from('workspace_photo_projects')
    .insert({ ...photo, content_storage_key })
    .throwOnError()
  const template = { id: crypto.randomUUID(), workspace_id: other.workspaceId, scope: 'tenant', name: 'Story' }
  await backend
    .from('design_templates')
    .insert({ ...template, project_type: 'photo', pages: [{ src }] })
    .throwOnError()

  await ask(gone.people.owner, gone.workspaceId, 'gdpr_immediate')
  await follow(gone.people.owner, true)
  await runJobs('delete-workspace')
  // The copy keeps its path except for the workspace: '<gone>/photo-layers/x.png' becomes
  // '<other>/photo-layers/x.png'.
  const own = src.replace(gone.workspaceId, other.workspaceId)
  const { data } = await owner.client.storage.from('design-content').download(content_storage_key)
  expect(JSON.parse((await data?.text()) ?? '')).toEqual({ layers: [{ src: own }] })
  const { data: row } = await owner.client.from('design_templates').select('pages').eq('id', template.id).single()
  expect(row?.pages).toEqual([{ src: own }])
  // In this order: the copy exists, the original is gone, and so is the file that nobody showed.
  const there = [`${other.workspaceId}/${name}`, shown, hidden].map((path) => isThere(path))
  expect(await Promise.all(there)).toEqual([true, false, false])
})
