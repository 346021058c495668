import { createClient } from '@supabase/supabase-js'
import { expect, it } from 'vitest'
import type { Database } from '~/packages/db/database.types'
import { backendItself, callFunction, newPerson, newTeam } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newPerson>>

async function newOperator(role: string) {
  const person = await newPerson('Kim')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role }).throwOnError()
  return person
}

/** What a tab of this person asks that shows a view. */
const looking = ({ session }: Pick<Person, 'session'>, view: string) =>
  createClient<Database>(process.env.TEST_BACKEND!, 'sb_publishable_local', {
    accessToken: async () => session.access_token,
    global: { headers: { 'x-support-view': view } },
  })

async function begin(operator: Person, target: object) {
  const { token } = await callFunction(operator.client, 'support-view-session', { action: 'create', ...target })
  const { data } = await operator.client.rpc('open_support_view', { p_token: token }).throwOnError()
  return { token, view: String((data as { session_id: string }).session_id) }
}

it('shows a workspace to support as a member sees it, and lets nothing be written', async () => {
  const [{ workspaceId, people }, operator, other] = await Promise.all([
    newTeam('owner', 'editor'),
    newOperator('support'),
    newOperator('support'),
  ])
  const { owner, editor } = people
  const scope = { workspace_id: workspaceId }
  const company = { ...scope, name: 'Nordic Crates' }
  await owner.client.from('hub_companies').insert(company).throwOnError()
  const bill = { ...scope, bill_number: 'B-1' }
  await backendItself().from('bills').insert(bill).throwOnError()
  const { token, view } = await begin(operator, { target_workspace_id: workspaceId, target_user_id: editor.userId })
  const tab = looking(operator, view)
  const count = async (client: typeof tab, table: 'hub_companies' | 'bills') =>
    (await client.from(table).select('id').eq('workspace_id', workspaceId)).data?.length

  // An editor reads customers, but no books.
  expect([await count(tab, 'hub_companies'), await count(tab, 'bills')]).toEqual([1, 0])
  // The console itself, colleagues and other sessions see nothing by it.
  const again = looking(operator, view)
  expect(await count(again, 'hub_companies')).toBe(1)
  expect(await count(operator.client as typeof tab, 'hub_companies')).toBe(0)
  expect(await count(looking(other, view), 'hub_companies')).toBe(0)
  const { data: elsewhere } = await operator.client.auth.signInWithPassword(operator)
  expect(await count(looking({ session: elsewhere.session! }, view), 'hub_companies')).toBe(0)
  expect((await operator.client.rpc('open_support_view', { p_token: token })).error).not.toBeNull()

  // Tables, also the operator's own, procedures, functions and files.
  const readOnly = 'P0001'
  expect((await tab.from('hub_companies').insert(company)).error?.code).toBe(readOnly)
  expect((await tab.from('profiles').update({ bio: 'x' }).eq('user_id', operator.userId)).error?.code).toBe(readOnly)
  const patch = { p_workspace_id: workspaceId, p_patch: { theme: 'x' } }
  expect((await tab.rpc('patch_workspace_settings', patch)).error?.code).toBe(readOnly)
  expect(await callFunction(tab as never, 'invite-members', {})).toEqual({ refused: 403 })
  const upload = await tab.storage.from('assets').upload(`${workspaceId}/clay.txt`, new Blob(['clay']))
  expect(upload.error).not.toBeNull()

  const { data: told } = await operator.client
    .from('identity_audit_log')
    .select('event_type')
    .match({ ...scope, user_id: operator.userId })
  expect(told).toEqual([{ event_type: 'support_view_started' }])
  await operator.client.rpc('end_support_view', { p_view_id: view }).throwOnError()
  expect(await count(tab, 'hub_companies')).toBe(0)
})

it('shows what is for the groups of a member, and leaves nothing that opens later', async () => {
  const [{ workspaceId: workspace_id, people }, operator] = await Promise.all([
    newTeam('owner', 'editor'),
    newOperator('support'),
  ])
  const { owner, editor } = people
  const [folder, group] = [crypto.randomUUID(), crypto.randomUUID()]
  const backend = backendItself()
  await backend.from('user_groups').insert({ id: group, workspace_id, name: 'Kiln' }).throwOnError()
  await backend
    .from('user_group_members')
    .insert({ workspace_id, group_id: group, user_id: editor.userId })
    .throwOnError()
  const restrictions = { visible_to_groups: [group] }
  await backend.from('folders').insert({ id: folder, workspace_id, name: 'Glazes', restrictions }).throwOnError()
  await owner.client.from('workspace_invite_links').insert({ workspace_id, code: crypto.randomUUID() }).throwOnError()
  const room = { workspace_id, title: 'Stand-up', host_id: owner.userId, meeting_code: crypto.randomUUID() }
  await owner.client.from('meetings').insert(room).throwOnError()
  const file = `${workspace_id}/clay.txt`
  await owner.client.storage.from('assets').upload(file, new Blob(['clay']))

  const target = { target_workspace_id: workspace_id }
  const asEditor = await begin(operator, { ...target, target_user_id: editor.userId })
  const folders = await looking(operator, asEditor.view).from('folders').select('id').eq('id', folder).throwOnError()
  expect(folders.data).toEqual([{ id: folder }])

  const { view } = await begin(operator, { ...target, target_user_id: owner.userId })
  const tab = looking(operator, view)
  expect((await tab.from('workspace_invite_links').select('code').throwOnError()).data).toEqual([])
  expect((await tab.from('meetings').select('meeting_code').throwOnError()).data).toEqual([])
  const { data: link } = await tab.storage.from('assets').createSignedUrl(file, 86_400)
  const statusOf = async () => (await fetch(link!.signedUrl)).status
  expect(await statusOf()).toBe(200)
  await operator.client.rpc('end_support_view', { p_view_id: view }).throwOnError()
  expect(await statusOf()).toBe(400)
})

it('lets no operator give themselves more rights', async () => {
  const operator = await newOperator('support')
  const more = operator.client.from('platform_users').update({ role: 'super_admin' }).eq('user_id', operator.userId)
  expect((await more.select('role').throwOnError()).data).toEqual([])
})

it('borrows a role, and opens to nobody whose own role does not include it', async () => {
  const [{ workspaceId, people }, operator, finance] = await Promise.all([
    newTeam('owner'),
    newOperator('super_admin'),
    newOperator('finance'),
  ])
  await backendItself().from('hub_companies').insert({ workspace_id: workspaceId, name: 'Crates' }).throwOnError()
  await backendItself().from('bills').insert({ workspace_id: workspaceId, bill_number: 'B-1' }).throwOnError()
  const wish = { action: 'create', target_workspace_id: workspaceId }
  for (const { client } of [finance, people.owner]) {
    expect(await callFunction(client, 'support-view-session', wish)).toEqual({ refused: 403 })
  }
  const stranger = { ...wish, target_user_id: finance.userId }
  expect(await callFunction(operator.client, 'support-view-session', stranger)).toEqual({ refused: 404 })
  const seen = async (simulated_role?: string) => {
    const { view } = await begin(operator, { target_workspace_id: workspaceId, simulated_role })
    const tab = looking(operator, view)
    const tables = await Promise.all([
      tab.from('hub_companies').select('id').eq('workspace_id', workspaceId),
      tab.from('bills').select('id'),
    ])
    return tables.map(({ data }) => data?.length)
  }
  expect(await seen('viewer')).toEqual([1, 0])
  expect(await seen()).toEqual([1, 1])
})
