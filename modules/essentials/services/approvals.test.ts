import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'
import { approvalStatus, sortApprovals, type Approval } from './approvals'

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
const decide = ({ client }: typeof owner, approval_id: string, action = 'approve') =>
  callFunction(client, 'workflow-approval-action', { approval_id, action, reason: ' Too much ' })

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

it('tells those who are asked, and whoever asked once it is decided', async () => {
  const newsOf = async ({ client }: typeof owner, id: string) => {
    const news = client.from('notifications').select('title, message, is_read').eq('related_entity_id', id)
    return (await news.throwOnError()).data
  }
  const id = await ask({ requested_by: viewer.userId, message: 'Price list' })
  const asked = { title: 'Price list waits for your approval', message: null }
  expect(await newsOf(editor, id)).toEqual([{ ...asked, is_read: false }])
  expect(await newsOf(owner, id)).toEqual([])
  await decide(editor, id, 'reject')
  expect(await newsOf(editor, id)).toEqual([{ ...asked, is_read: true }])
  expect(await newsOf(viewer, id)).toEqual([
    { title: 'editor declined Price list', message: 'Too much', is_read: false },
  ])
})

const approval = (id: string, values: Partial<Approval>): Approval => ({
  id,
  entity_type: 'deal',
  entity_id: null,
  approval_type: 'deal_discount',
  status: 'pending',
  message: null,
  requested_by: 'somebody',
  approver_ids: ['me'],
  rejection_reason: null,
  approved_by: null,
  rejected_by: null,
  approved_at: null,
  rejected_at: null,
  expires_at: null,
  created_at: '2026-05-01T00:00:00Z',
  trigger_context: null,
  ...values,
})

it('puts first what runs out first, and keeps apart what others decide', () => {
  const now = new Date('2026-05-14T10:00:00Z')
  const past = '2026-05-14T09:00:00Z'
  expect(approvalStatus({ status: 'under_review', expires_at: past }, now)).toBe('under_review')
  const approvals = [
    approval('whenever', {}),
    approval('soon', { expires_at: '2026-05-15T10:00:00Z' }),
    approval('too late', { expires_at: past }),
    approval('asked by me', { requested_by: 'me', approver_ids: ['other'] }),
    approval('for administrators', { approver_ids: [] }),
    approval('of others', { approver_ids: ['other'] }),
  ]
  const { waiting, others } = sortApprovals(approvals, { userId: 'me', isAdmin: false, now })
  expect(waiting.map(({ id }) => id)).toEqual(['soon', 'whenever'])
  expect(others.map(({ id }) => id)).toEqual(['too late', 'asked by me'])
})
