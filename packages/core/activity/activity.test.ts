import { beforeAll, expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { logPlatformUserActivity, recordTenantAudit } from './auditLogs'
import { recordWorkspaceActivity } from './recordWorkspaceActivity'

const entityId = crypto.randomUUID()
let userId: string
let workspaceId: string

beforeAll(async () => {
  const password = process.env.SAMPLE_PASSWORD ?? ''
  const { data } = await backendClient.auth.signInWithPassword({ email: 'maya@halden.example', password })
  userId = data.user?.id ?? ''
  const { data: workspace } = await backendClient.from('workspaces').select('id').eq('slug', 'halden').single()
  workspaceId = workspace?.id ?? ''
})

it('adds a line in the name of whoever acts', async () => {
  const activity = { workspaceId, userId, category: 'team', action: 'updated', entityType: 'group', entityId }
  const id = await recordWorkspaceActivity({ ...activity, details: { category: 'people' }, changes: [] })
  const { data } = await backendClient.from('activity_log').select('action, user_id, details').eq('id', id!).single()
  expect(data).toMatchObject({ action: 'group_updated', user_id: userId })
  expect(data?.details).toEqual({
    category: 'people',
    entity_type: 'group',
    entity_id: entityId,
    entity_name: null,
    actor_name: 'Maya Okafor',
    actor_email: 'maya@halden.example',
  })
})

it('never disturbs what it records', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const activity = { workspaceId: crypto.randomUUID(), userId, category: 'team', action: 'left', entityType: 'group' }
  expect(await recordWorkspaceActivity(activity)).toBeNull()
  expect(await recordWorkspaceActivity({ ...activity, workspaceId: undefined })).toBeNull()
  await logPlatformUserActivity(backendClient, { targetUserId: 'nobody', action: 'logout' })
  await recordTenantAudit({ workspaceId: 'nowhere', actorId: userId, entityType: 'page', action: 'restricted' })
  expect(warn).toHaveBeenCalledTimes(3)
})
