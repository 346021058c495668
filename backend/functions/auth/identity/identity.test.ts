/*
 * Tests the functions that describe a person and manage a workspace, called over HTTP with real
 * tokens. Two teams are made once and shared: the calls are made by people of the first, and the
 * second is what they must not reach. The tests depend on their order, since the one about
 * settings renames the workspace and the one about mail expects the new name.
 */
import { beforeAll, expect, it } from 'vitest'
import { newTeam, sentTo } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'viewer'>>>
let team: Team
let others: Team

beforeAll(async () => {
  ;[team, others] = await Promise.all([newTeam('owner', 'viewer'), newTeam('owner', 'viewer')])
  // One app is switched on and one is off, so the context has to leave out 'equity' and list
  // 'chat' alone.
  const apps = ['chat', 'equity'].map((app_id) => ({
    workspace_id: team.workspaceId,
    app_id,
    enabled: app_id === 'chat',
  }))
  await team.people.owner.client.from('workspace_apps').insert(apps).throwOnError()
})

type Who = keyof Team['people']

/** Calls a function as a person, while a header claims to be somebody else. */
async function ask(who: Who, name: string, body?: object, method = body ? 'POST' : 'GET') {
  // The header names the owner of the other team in every call. If a function believed it over the
  // token, the wrong person would be described below, and the calls into the other workspace would
  // succeed.
  const headers = {
    authorization: `Bearer ${team.people[who].session.access_token}`,
    'x-omnar-user-id': others.people.owner.userId,
  }
  const address = `${process.env.TEST_BACKEND}/functions/v1/${name}`
  // Uses plain fetch because the tests need the status, the method and this extra header. Without
  // a body the method is GET, with one it is POST, and PATCH is passed by hand.
  const answer = await fetch(address, { method, headers, body: body && JSON.stringify(body) })
  return { status: answer.status, body: await answer.json() }
}

it('describes the person whose token it is, in a workspace of theirs', async () => {
  const { body } = await ask('viewer', `omnar-sdk-context?tenant_id=${team.workspaceId}`)
  expect(body).toMatchObject({
    user: { user_id: team.people.viewer.userId },
    is_omnar_admin: false,
    operator_areas: [],
    memberships: [{ tenant_id: team.workspaceId, role: 'viewer' }],
    current_tenant: { enabled_apps: [{ app_id: 'chat', config: {} }], feature_flags: { app_module_mode: false } },
    apps_accessibility: ['chat'],
  })
})

it('stores a section of the settings for administrators, and shows it to members', async () => {
  const path = `omnar-sdk-settings?tenant_id=${team.workspaceId}`
  // company_name also becomes the name of the workspace, and the ampersand has to survive that
  // unescaped. The field hero is not in the expected answer, but it must be stored as it was sent.
  const value = { primary_color: '#33483f', company_name: 'Test kiln & co', hero: [1] }
  const change = { section: 'branding', value }
  expect((await ask('viewer', path, change, 'PATCH')).status).toBe(403)
  expect((await ask('owner', path, change, 'PATCH')).status).toBe(200)
  const { body } = await ask('viewer', path)
  expect(body).toMatchObject({
    tenant_id: team.workspaceId,
    branding: { primary_color: '#33483f', brand_name: 'Test kiln & co' },
  })
  // Reads the row itself as the viewer, so this also shows that the refused change of the viewer
  // left nothing behind.
  const workspace = team.people.viewer.client.from('workspaces').select('name, settings').eq('id', team.workspaceId)
  expect((await workspace.single()).data).toEqual({ name: 'Test kiln & co', settings: { branding: value } })
})

// Each path ends in 'tenant_id=' because the workspace exists only once beforeAll has run, after
// this table is built. Its id is added inside the test.
it.each<[Who, string, object | undefined, number]>([
  ['owner', 'omnar-sdk-context?tenant_id=', undefined, 403],
  ['owner', 'omnar-sdk-settings?tenant_id=', undefined, 403],
  ['owner', 'workspace-api?tenant_id=', { action: 'list_members' }, 403],
])('refuses %s the %s of another workspace', async (who, path, body, status) => {
  expect((await ask(who, path + others.workspaceId, body)).status).toBe(status)
})

it('lets members list each other, and only managers end their access', async () => {
  const path = `workspace-api?tenant_id=${team.workspaceId}`
  const listed = await ask('viewer', path, { action: 'list_members' })
  // Sorted, since the order in which members are listed is not promised.
  expect(listed.body.members.map((member: { role: string }) => member.role).sort()).toEqual(['owner', 'viewer'])
  const user_ids = [team.people.viewer.userId]
  const end = { action: 'set_member_access_end', data: { user_ids, access_ends_at: '2099-01-01T00:00:00Z' } }
  expect((await ask('viewer', path, end)).status).toBe(403)
  // The end lies far in the future, so the viewer keeps their access and can still call in the
  // next test.
  expect(await ask('owner', path, end)).toEqual({ status: 200, body: { updated: 1 } })
  // Every plain object inherits toString, so an action looked up by name without care would be
  // found here. It has to count as unknown.
  expect((await ask('owner', path, { action: 'toString' })).status).toBe(400)
})

it('mails a member about their role at the address of their account', async () => {
  const { userId, email } = team.people.viewer
  // The foreign userEmail has to be ignored. The new role is not sent either, so the 'Viewer' in
  // the mail must come from the membership, while 'Editor' comes from oldRole.
  const change = { workspaceId: team.workspaceId, userId, oldRole: 'editor', userEmail: 'eve@elsewhere.example' }
  expect((await ask('viewer', 'send-role-change-notification', change)).status).toBe(403)
  expect((await ask('owner', 'send-role-change-notification', change)).body).toEqual({ sent: true })
  expect((await sentTo(email))[0]?.text).toBe('Your role in Test kiln & co is now: Viewer\n\nEditor → Viewer\n\nowner')
})
