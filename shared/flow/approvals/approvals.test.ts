import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'
import { stateOf } from './approvalByEntity'
import { amountOf } from './previews/amountOf'
import { approvalRows } from './approvalRows'
import { approvalRequesterLabel, type Approval } from './approvals'

const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
const { owner, editor, viewer } = people

async function ask(values: object = {}) {
  const id = crypto.randomUUID()
  const asked = { id, workspace_id: workspaceId, entity_type: 'deal', approval_type: 'deal_discount' }
  await backendItself()
    .from('workflow_approvals')
    .insert({ ...asked, approver_ids: [editor.userId], ...values })
    .throwOnError()
  return id
}
const decide = ({ client }: typeof owner, approval_id: string, action = 'approve', new_approver_ids?: string[]) =>
  callFunction(client, 'workflow-approval-action', { approval_id, action, reason: ' Too much ', new_approver_ids })
const waitsFor = async ({ client }: typeof owner, id: string) => {
  const waiting = client.rpc('filter_approvals', { p_workspace_id: workspaceId, p_view: 'waiting' }).eq('id', id)
  return (await waiting.throwOnError()).data.length === 1
}
const newsOf = async ({ client }: typeof owner, id: string) => {
  const news = client.from('notifications').select('title, message, is_read').eq('related_entity_id', id)
  return (await news.order('created_at').throwOnError()).data
}

it('takes the first answer, and only from those who are asked', async () => {
  const id = await ask()
  expect(await decide(viewer, id)).toEqual({ refused: 403 })
  expect(await decide(owner, id)).toEqual({ refused: 403 })
  expect(await decide(editor, id, 'reject')).toEqual({ success: true })
  expect(await decide(editor, id)).toEqual({ refused: 409 })
  const { data } = await owner.client.from('workflow_approvals').select().eq('id', id).single()
  expect(data).toMatchObject({
    status: 'rejected',
    rejected_by: editor.userId,
    rejection_reason: 'Too much',
    approved_by: null,
  })
})

it('lets administrators answer what names nobody, as long as there is time', async () => {
  const id = await ask({ approver_ids: [] })
  expect(await decide(editor, id)).toEqual({ refused: 403 })
  expect(await decide(owner, id)).toEqual({ success: true })
  expect(await decide(editor, await ask({ expires_at: '2020-01-01T00:00:00Z' }))).toEqual({ refused: 409 })
})

it('gives three days to answer, and lets a yes hold as long from the moment of it', async () => {
  const read = async (id: string) => {
    const found = backendItself().from('workflow_approvals').select('created_at, approved_at, expires_at').eq('id', id)
    return (await found.single().throwOnError()).data
  }
  const hours = (from: string | null, to: string | null) => (Date.parse(to ?? '') - Date.parse(from ?? '')) / 3600_000
  const id = await ask({ requested_by: viewer.userId })
  const asked = await read(id)
  expect(hours(asked.created_at, asked.expires_at)).toBe(72)
  const hurried = await ask({ timeout_hours: 1, created_at: new Date(Date.now() - 3_000_000).toISOString() })
  await backendItself()
    .from('workflow_approvals')
    .update({ expires_at: new Date(Date.now() + 600_000).toISOString() })
    .eq('id', hurried)
  await decide(editor, hurried)
  const answered = await read(hurried)
  expect(hours(answered.approved_at, answered.expires_at)).toBeCloseTo(1, 3)
  await decide(editor, id)
  expect(await newsOf(viewer, id)).toMatchObject([{ message: expect.stringMatching(/^It holds until \d+ \w+$/) }])
  const moved = await ask({ approval_type: 'automation' })
  await decide(editor, moved)
  expect((await read(moved)).expires_at).toBeNull()
})

it('tells those who are asked, and whoever asked once it is decided', async () => {
  const id = await ask({ requested_by: viewer.userId, message: 'Price list' })
  const asked = { title: 'Price list waits for your approval', message: null }
  expect(await newsOf(editor, id)).toEqual([{ ...asked, is_read: false }])
  expect(await newsOf(owner, id)).toEqual([])
  await decide(editor, id, 'reject')
  expect(await newsOf(editor, id)).toEqual([{ ...asked, is_read: true }])
  expect(await newsOf(viewer, id)).toEqual([
    { title: 'editor rejected Price list', message: 'Too much', is_read: false },
  ])
})

it('belongs to whoever took it over or got it handed on, until the one who asked takes it back', async () => {
  const id = await ask({ requested_by: viewer.userId, approver_ids: [editor.userId, owner.userId] })
  expect(await decide(owner, id, 'claim')).toEqual({ success: true })
  expect([await waitsFor(owner, id), await waitsFor(editor, id)]).toEqual([true, false])
  expect(await newsOf(editor, id)).toMatchObject([{ is_read: true }])
  expect(await newsOf(owner, id)).toMatchObject([{ is_read: false }])
  expect(await decide(editor, id)).toEqual({ refused: 403 })

  for (const nobody of [crypto.randomUUID(), viewer.userId]) {
    expect(await decide(owner, id, 'reassign', [nobody])).toEqual({ refused: 400 })
  }
  expect(await decide(owner, id, 'reassign', [editor.userId])).toEqual({ success: true })
  expect([await waitsFor(owner, id), await waitsFor(editor, id)]).toEqual([false, true])
  expect(await newsOf(editor, id)).toMatchObject([{ is_read: false }])

  expect(await decide(editor, id, 'cancel')).toEqual({ refused: 403 })
  expect(await decide(viewer, id, 'cancel')).toEqual({ success: true })
  expect(await decide(editor, id)).toEqual({ refused: 409 })
  expect(await newsOf(editor, id)).toMatchObject([{ is_read: true }])
})

it('asks nobody about what lies in the trash, and asks again once it is back', async () => {
  const file = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Price list' }
  await owner.client.from('assets').insert(file).throwOnError()
  const id = await ask({ entity_type: 'file_share', entity_id: file.id, requested_by: viewer.userId })
  await owner.client.from('assets').update({ state: 'deleted' }).eq('id', file.id).throwOnError()
  expect([await waitsFor(editor, id), await newsOf(editor, id)]).toMatchObject([false, [{ is_read: true }]])
  await owner.client.rpc('restore_trash_item', { p_kind: 'asset', p_id: file.id }).throwOnError()
  expect([await waitsFor(editor, id), await newsOf(editor, id)]).toMatchObject([true, [{ is_read: false }]])
  expect(await decide(editor, id)).toEqual({ success: true })
})

it('asks nobody about what is deleted for good, whatever somebody wanted to do with it', async () => {
  const file = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Price list' }
  await owner.client.from('assets').insert(file).throwOnError()
  const about = { entity_id: file.id, requested_by: viewer.userId }
  const ids = await Promise.all(['file_download', 'file_print'].map((entity_type) => ask({ ...about, entity_type })))
  const waiting = () => Promise.all(ids.map((id) => waitsFor(editor, id)))
  expect(await waiting()).toEqual([true, true])
  await owner.client.from('assets').delete().eq('id', file.id).throwOnError()
  expect(await waiting()).toEqual([false, false])
})

it('asks administrators once everybody has left who was asked', async () => {
  const team = await newTeam('owner', 'editor', 'viewer')
  const { owner: boss, editor: asked, viewer: other } = team.people
  const waiting = { workspace_id: team.workspaceId, approver_ids: [asked.userId, other.userId] }
  const id = await ask(waiting)
  expect(await decide(asked, id, 'claim')).toEqual({ success: true })
  const leave = ({ userId }: typeof owner) =>
    boss.client.from('memberships').update({ left_at: new Date().toISOString() }).eq('user_id', userId).throwOnError()
  await leave(other)
  expect(await newsOf(boss, id)).toEqual([])
  await leave(asked)
  expect(await newsOf(boss, id)).toMatchObject([{ is_read: false }])
  expect(await decide(boss, id)).toEqual({ success: true })
})

it('lets nobody agree to their own wish, in whose name ever they ask and whoever else they name', async () => {
  const id = crypto.randomUUID()
  const wish = { id, workspace_id: workspaceId, entity_type: 'deal', approval_type: 'deal_discount' }
  const forged = { ...wish, requested_by: owner.userId, approver_ids: [viewer.userId] }
  const guarded = { ...forged, source_app: 'workflows' }
  expect((await viewer.client.from('workflow_approvals').insert(guarded)).status).toBe(403)
  await viewer.client.from('workflow_approvals').insert(forged).throwOnError()
  expect(await decide(viewer, id)).toEqual({ refused: 403 })
  expect((await viewer.client.from('workflow_approvals').update({ status: 'approved' }).eq('id', id)).status).toBe(403)
  expect(await waitsFor(owner, id)).toBe(true)
  expect(await decide(owner, id)).toEqual({ success: true })
})

it.each(['hr', 'create', 'dam'])('shows what %s asks only to those in its module or asked', async (source_app) => {
  const member = owner.client.from('memberships').update({ module_permissions: { assets: 'none' } })
  await member.eq('user_id', viewer.userId).throwOnError()
  const id = await ask({ source_app, trigger_context: { title: 'Ida', salary: 41000 } })
  const seen = async ({ client }: typeof owner) =>
    (await client.from('workflow_approvals').select('id').eq('id', id).throwOnError()).data.length
  expect([await seen(owner), await seen(editor), await seen(viewer)]).toEqual([1, 1, 0])
})

it.each([
  [true, { success: true }],
  ['true', { refused: 403 }],
])('lets a role decide about everything when it says %j', async (moderate_all, answer) => {
  const role = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    name: 'Yes',
    permissions: { approvals: { moderate_all } },
  }
  await backendItself().from('custom_roles').insert(role).throwOnError()
  const held = { custom_role_id: role.id }
  await backendItself().from('memberships').update(held).eq('user_id', viewer.userId).throwOnError()
  expect(await decide(viewer, await ask())).toEqual(answer)
  expect(await decide(viewer, await ask({ requested_by: viewer.userId }))).toEqual({ refused: 403 })
})

it('tells whoever asked once that nobody answered in time', async () => {
  const id = await ask({ requested_by: viewer.userId, expires_at: new Date(Date.now() + 60_000).toISOString() })
  await backendItself()
    .from('workflow_approvals')
    .update({ expires_at: '2020-01-01T00:00:00Z' })
    .eq('id', id)
    .throwOnError()
  await runJobs('tell-expired-approvals')
  await runJobs('tell-expired-approvals')
  expect(await newsOf(viewer, id)).toMatchObject([{ title: 'Nobody answered in time: deal', is_read: false }])
  expect(await newsOf(editor, id)).toMatchObject([{ is_read: true }])
  const { data } = await owner.client.from('workflow_approvals').select('status').eq('id', id).single()
  expect(data).toEqual({ status: 'pending' })
})

const approval = (values: Partial<Approval> = {}): Approval => ({
  id: 'a1',
  workspace_id: 'w',
  entity_type: 'deal',
  entity_id: 'd1',
  approval_type: 'deal_discount',
  source_app: null,
  bundle: null,
  requested_by: 'maya',
  assign_to_type: null,
  assign_to_user_ids: null,
  approver_ids: ['priya', '1234567890abc'],
  status: 'pending',
  message: null,
  rejection_reason: null,
  approved_by: null,
  rejected_by: null,
  approved_at: null,
  rejected_at: null,
  timeout_hours: null,
  expires_at: null,
  expiry_told_at: null,
  is_closed: false,
  created_by: null,
  created_at: '2026-05-01T00:00:00Z',
  updated_at: '2026-05-02T00:00:00Z',
  trigger_context: null,
  metadata: null,
  ...values,
})
const now = new Date('2026-05-14T10:00:00Z')
const [past, future] = ['2026-05-14T09:00:00Z', '2026-05-15T09:00:00Z']

it.each([
  ['nothing was asked', [], 'none'],
  ['nobody answered in time', [['a', 'pending', past]], 'expired'],
  ['somebody looks at it', [['a', 'under_review', past]], 'under_review'],
  [
    'it was refused after a yes',
    [
      ['new', 'rejected', null],
      ['a', 'approved', null],
    ],
    'approved a',
  ],
  [
    'it was asked again',
    [
      ['new', 'pending', future],
      ['a', 'approved', null],
    ],
    'pending new',
  ],
  [
    'the yes has ended',
    [
      ['new', 'cancelled', null],
      ['a', 'approved', past],
    ],
    'cancelled new',
  ],
])('knows how a record stands when %s', (_case, rows, expected) => {
  const found = rows.map(([id = '', status = '', expires_at = null]) => ({
    id: id!,
    status: status!,
    expires_at,
    approved_at: null,
  }))
  const { status, approvalId } = stateOf(found, now)
  expect(`${status} ${approvalId}`).toContain(expected)
})

it('saves the inbox with what is known of people and things', () => {
  const people = new Map([['priya', { displayName: '', email: 'priya@halden.example', avatarUrl: '' }]])
  const [head, nameless, named] = approvalRows([approval(), approval({ trigger_context: { title: 'Plates' } })], people)
  const cell = (row: string[] | undefined, name: string) => row?.[head?.indexOf(name) ?? -1]
  expect(cell(nameless, 'Request')).toBe('deal · d1')
  expect(cell(nameless, 'Template / entity')).toBe('')
  expect(cell(nameless, 'Assignees')).toBe('priya@halden.example; 1234567890abc')
  expect(cell(nameless, 'Requester')).toBe('maya')
  expect(cell(named, 'Request')).toBe('Plates')
})

it('names whoever asks as well as it can', () => {
  const label = (requested_by: string | null, trigger_context = {}) =>
    approvalRequesterLabel({ requested_by, trigger_context })
  expect([label('123456789012'), label('1234567890123'), label(null)]).toEqual(['123456789012', '12345678…', 'Unknown'])
  expect(label('x', { requester_name: '', actor_name: 'Aiko' })).toBe('Aiko')
})

it.each([
  [1250, undefined, '$1,250'],
  ['9750.5', 'EUR', '€9,750.50'],
  [0, 'EUR', undefined],
  ['much', 'EUR', undefined],
])('writes the amount %j in the currency of the deal, %s', (amount, currency, shown) => {
  expect(amountOf(amount, currency, 'en')).toBe(shown)
})
