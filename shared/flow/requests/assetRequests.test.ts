import { expect, it } from 'vitest'
import { buildAssetRequestTask, readAssetRequest, requestStatusPresentation } from './assetRequests'

const form = {
  title: 'Kiln at night',
  is_draft: false,
  priority: 'medium',
  request_kind: 'new_asset' as const,
  requested_formats: ['PNG'],
  reference_links: [],
  attachments: [],
}
const context = { workspaceId: 'halden', createdBy: 'freya' }

it('keeps a request as a task, without what is only blanks', () => {
  const task = buildAssetRequestTask({ ...form, description: '  ', due_date: '', collection_name: ' ' }, context)
  expect(task).toMatchObject({
    status: 'todo',
    description: null,
    due_date: null,
    linked_asset_id: null,
    tags: ['asset-request', 'new_asset'],
  })
  expect(readAssetRequest(task.custom_fields)).toMatchObject({
    isRequest: true,
    request_kind: 'new_asset',
    requested_formats: ['PNG'],
    collection_name: null,
  })
})

it.each([
  [true, 'Draft'],
  [false, 'Pending'],
])('shows where a new one stands, as a draft: %s', (is_draft, label) => {
  const { status } = buildAssetRequestTask({ ...form, is_draft }, context)
  expect(requestStatusPresentation(status).label.english).toBe(label)
})
