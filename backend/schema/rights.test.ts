import { expect, it } from 'vitest'
import { codeNow } from '~/backend/server/auth/oneTimeCodes'
import { backendItself, newPerson, newTeam, newVisitor } from '~/tools/testPeople'

const levels = ['view', 'contribute', 'manage', 'admin']

type Person = Awaited<ReturnType<typeof newPerson>>

/** The highest level that the database grants in each module, where there is one. */
async function levelsOf({ client }: Person, asked: string) {
  const found = await Promise.all(
    asked.split(' ').map(async (module) => {
      const answers = await Promise.all(levels.map((level) => client.rpc('my_workspaces', { module, level })))
      return [module, levels.findLast((_, index) => answers[index]?.data?.length)] as const
    }),
  )
  return Object.fromEntries(found.filter(([, level]) => level))
}

it.each([
  ['owner', 'admin admin admin admin admin'],
  ['admin', 'admin admin admin admin admin'],
  ['editor', 'contribute contribute none none none'],
  ['hr_admin', 'contribute contribute none manage none'],
  ['billing_admin', 'contribute contribute manage none none'],
  ['viewer', 'view none none none none'],
  ['unheard-of', 'view none none none none'],
])('gives the role %s in crm, sales, finance, hr and members: %s', async (role, levels) => {
  const client = backendItself()
  const modules = ['crm', 'sales', 'finance', 'hr', 'members']
  const answers = await Promise.all(modules.map((module) => client.rpc('role_level', { role, module }).throwOnError()))
  expect(answers.map(({ data }) => data).join(' ')).toBe(levels)
})

it('prefers a person’s own level to the workspace’s, a custom role’s and the role’s', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const backend = backendItself()
  const { data: role } = await backend
    .from('custom_roles')
    .insert({ workspace_id: workspaceId, name: 'Kiln keeper', permissions: { hr: 'view', crm: 'manage', retail: '' } })
    .select('id')
    .single()
    .throwOnError()
  const own = { module_permissions: { sales: 'admin' }, custom_role_id: role.id }
  await backend.from('memberships').update(own).eq('user_id', people.editor.userId).throwOnError()
  await people.owner.client
    .rpc('patch_workspace_settings', {
      p_workspace_id: workspaceId,
      p_patch: { module_defaults: { crm: 'view', sales: 'none', members: 'none', admin: 'none', finance: 'none' } },
    })
    .throwOnError()

  const asked = 'hr crm sales retail members admin finance'
  expect(await levelsOf(people.editor, asked)).toEqual({
    hr: 'view',
    crm: 'view',
    sales: 'admin',
    retail: 'contribute',
  })
  expect(await levelsOf(people.owner, asked)).toEqual({
    hr: 'admin',
    crm: 'view',
    retail: 'admin',
    members: 'admin',
    admin: 'admin',
  })
})

it('lets an app raise the level of its module for everyone, and never lower it', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const p_patch = { app_overrides: { payroll: 'view', workflows: 'none', epos: 'manage' } }
  await people.owner.client.rpc('patch_workspace_settings', { p_workspace_id: workspaceId, p_patch }).throwOnError()
  expect(await levelsOf(people.editor, 'hr projects retail finance')).toEqual({
    hr: 'view',
    projects: 'contribute',
    retail: 'manage',
  })
})

it.each([
  ['left', { left_at: '2026-01-01T10:00:00Z' }],
  ['was archived', { archived: true }],
  ['had access until yesterday', { access_ends_at: new Date(Date.now() - 86_400_000).toISOString() }],
  ['is not active yet', { status: 'pending' }],
])('shows and tells nothing to a member who %s', async (_, change) => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'admin')
  const files = people.admin.client.storage.from('assets')
  const path = `${workspace_id}/${crypto.randomUUID()}.txt`
  expect((await files.upload(path, 'Prices')).error).toBeNull()
  const events = () => people.admin.client.from('mail_calendar_events')
  const time = new Date().toISOString()
  await events().insert({ workspace_id, title: 'Talk', start_time: time, end_time: time }).throwOnError()
  await backendItself().from('memberships').update(change).eq('user_id', people.admin.userId).throwOnError()
  const { data } = await people.admin.client.from('workspaces').select('id').throwOnError()
  expect(data).toEqual([])
  expect((await files.download(path)).error).not.toBeNull()
  const renamed = await events().update({ title: 'Cancelled' }).eq('workspace_id', workspace_id).select().throwOnError()
  expect(renamed.data).toEqual([])
  const news = { workspace_id, user_id: people.admin.userId, title: 'Havn has paid' }
  await backendItself().from('notifications').insert(news).throwOnError()
  expect((await people.admin.client.from('notifications').select('title').throwOnError()).data).toEqual([])
})

it('keeps private tasks, with all that belongs to them, among those they name', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'admin')
  const { owner, editor, admin } = people
  const task = { id: crypto.randomUUID(), workspace_id: workspaceId, title: 'Salary talk', is_private: true }
  await owner.client.from('hub_tasks').insert(task).throwOnError()
  const assign = (userId: string) =>
    owner.client.from('hub_task_assignees').insert({ task_id: task.id, user_id: userId, workspace_id: workspaceId })
  await assign(editor.userId).throwOnError()

  const seen = async ({ client }: Person) => {
    const { data: tasks } = await client.from('hub_tasks').select('title').throwOnError()
    const { data: assignees } = await client.from('hub_task_assignees').select('user_id').throwOnError()
    return [tasks.length, assignees.length]
  }
  expect([await seen(owner), await seen(editor), await seen(admin)]).toEqual([
    [1, 1],
    [1, 1],
    [0, 0],
  ])
})

it('names customers on the papers of who sees no others', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const keepsBooks = { module_permissions: { crm: 'none', sales: 'none', support: 'none', finance: 'contribute' } }
  await backendItself().from('memberships').update(keepsBooks).eq('user_id', editor.userId).throwOnError()
  const [billed, other] = [crypto.randomUUID(), crypto.randomUUID()]
  const named = [
    { id: billed, workspace_id, name: 'Havn' },
    { id: other, workspace_id, name: 'Brevik' },
  ]
  await owner.client.from('hub_companies').insert(named).throwOnError()
  await owner.client.from('invoices').insert({ workspace_id, company_id: billed }).throwOnError()
  const { data } = await editor.client.from('invoices').select('company:hub_companies(name)').throwOnError()
  expect(data).toEqual([{ company: { name: 'Havn' } }])
  expect((await editor.client.from('hub_companies').select('name').throwOnError()).data).toEqual([{ name: 'Havn' }])
  const renamed = editor.client.from('hub_companies').update({ name: 'Havna' }).eq('id', billed).select()
  expect((await renamed.throwOnError()).data).toEqual([])
  // A new supplier is there for the first bill.
  await editor.client.from('suppliers').insert({ workspace_id, name: 'Leire' }).throwOnError()
  const supplier = editor.client.from('hub_companies').select('id').eq('name', 'Leire').single()
  const company_id = (await supplier.throwOnError()).data.id
  await editor.client.from('bills').insert({ workspace_id, company_id }).throwOnError()
})

it('shows nothing before the code of an authenticator is entered', async () => {
  const { people } = await newTeam('owner')
  const { client, email, password } = people.owner
  const { data: factor } = await client.auth.mfa.enroll({ factorType: 'totp', friendlyName: 'Phone' })
  if (factor?.type !== 'totp') throw new Error('No authenticator')
  const code = codeNow(factor.totp.secret, new Date())
  expect((await client.auth.mfa.challengeAndVerify({ factorId: factor.id, code })).error).toBeNull()

  const elsewhere = newVisitor()
  await elsewhere.auth.signInWithPassword({ email, password })
  const names = async (reader: typeof client) => (await reader.from('workspaces').select('name').throwOnError()).data
  expect([await names(client), await names(elsewhere)]).toEqual([[{ name: 'Test kiln' }], []])
})

it('leaves to others what they decide, whatever a page sends', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'admin', 'viewer', 'editor')
  const { owner, admin, viewer, editor } = people
  const backend = backendItself()
  const inviting = { module_permissions: { members: 'contribute' } }
  await backend.from('memberships').update(inviting).eq('user_id', editor.userId).throwOnError()
  const mailbox = { workspace_id, email_address: `${owner.userId}@kiln.example`, user_id: owner.userId }
  await backend.from('mail_mailboxes').insert(mailbox).throwOnError()

  const address = viewer.client.from('profiles').update({ email: owner.email }).eq('user_id', viewer.userId)
  expect((await address.select('email').single().throwOnError()).data).toEqual({ email: viewer.email })
  const worked = { workspace_id, user_id: viewer.userId, start_time: new Date().toISOString() }
  const entry = viewer.client.from('time_entries').insert({ ...worked, admin_review_status: 'approved' })
  const reviewed = await entry.select('admin_review_status').single().throwOnError()
  expect(reviewed.data).toEqual({ admin_review_status: null })

  const invitation = { workspace_id, email: 'second@kiln.example', role: 'viewer' }
  const invite = (more: object) => editor.client.from('workspace_invitations').insert({ ...invitation, ...more })
  const ended = { deleted_at: new Date().toISOString() }
  const answers = await Promise.all([
    invite({}),
    invite({ module_permissions: { members: 'admin' } }),
    admin.client.from('workspaces').update(ended).eq('id', workspace_id),
  ])
  expect(answers.map(({ status }) => status)).toEqual([201, 403, 403])
  const taken = editor.client.from('mail_mailboxes').update({ user_id: editor.userId }).eq('workspace_id', workspace_id)
  expect((await taken.select('id').throwOnError()).data).toEqual([])
})

it('keeps a record in its workspace, also for a member of both', async () => {
  const [here, there] = await Promise.all([newTeam('owner'), newTeam('editor')])
  const { client, userId } = here.people.owner
  const member = { workspace_id: there.workspaceId, user_id: userId, role: 'editor' }
  await backendItself().from('memberships').insert(member).throwOnError()
  const company = { id: crypto.randomUUID(), workspace_id: here.workspaceId, name: 'Havn' }
  await client.from('hub_companies').insert(company).throwOnError()
  const move = { workspace_id: there.workspaceId }
  expect((await client.from('hub_companies').update(move).eq('id', company.id)).status).toBe(403)
  const folder = { id: crypto.randomUUID(), name: 'My own' }
  await client.from('personal_asset_folders').insert(folder).throwOnError()
  expect((await client.from('personal_asset_folders').update(move).eq('id', folder.id)).status).toBe(403)
})

it('lets everyone add meetings, calls, comments and events, and authors and administrators change them', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('editor', 'viewer', 'admin')
  const approval_id = crypto.randomUUID()
  const approval = { id: approval_id, workspace_id, entity_type: 'deal', approval_type: 'discount' }
  await people.editor.client.from('workflow_approvals').insert(approval).throwOnError()
  const day = new Date().toISOString()
  const rows = {
    meetings: { title: 'Kiln plan' },
    hub_communication_logs: { type: 'call' },
    workflow_approval_comments: { approval_id, content: 'Fine with me' },
    calendar_events: { title: 'Kiln off', start_date: day },
  }
  for (const [name, row] of Object.entries(rows)) {
    const id = crypto.randomUUID()
    const table = ({ client }: Person) => client.from(name as 'meetings')
    const added = { ...row, id, workspace_id } as { id: string; title: string; workspace_id: string }
    await table(people.editor).insert(added).throwOnError()
    const changes = async (person: Person) =>
      (await table(person).update({ updated_at: day }).eq('id', id).select('id').throwOnError()).data.length
    expect([name, await changes(people.viewer), await changes(people.editor), await changes(people.admin)]).toEqual([
      name,
      0,
      1,
      1,
    ])
    expect((await table(people.viewer).delete().eq('id', id).select('id').throwOnError()).data).toEqual([])
    const own = { ...added, id: crypto.randomUUID() }
    await table(people.viewer).insert(own).throwOnError()
    expect((await table(people.viewer).delete().eq('id', own.id).select('id').throwOnError()).data).toHaveLength(1)
  }
  const calls = async () =>
    (await people.viewer.client.from('hub_communication_logs').select('id').throwOnError()).data.length
  expect(await calls()).toBe(1)
  const rights = { module_permissions: { crm: 'none' } }
  await backendItself().from('memberships').update(rights).eq('user_id', people.viewer.userId).throwOnError()
  expect(await calls()).toBe(0)
})
