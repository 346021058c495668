import { expect, it } from 'vitest'
import { backendItself, newPerson, newTeam, runJobs } from '~/tools/testPeople'

it('starts nothing while automations are paused, and does what was due afterwards, once', async () => {
  const [operator, team] = await Promise.all([newPerson('Robin'), newTeam('owner')])
  const { owner } = team.people
  await backendItself().from('platform_users').insert({ user_id: operator.userId, role: 'support' }).throwOnError()
  const pause = (p_paused: boolean, client = operator.client) =>
    client.rpc('flow_admin_set_workspace_pause', {
      p_workspace_id: team.workspaceId,
      p_paused,
      p_reason: 'Too many mails',
    })
  expect((await pause(true, owner.client)).error?.code).toBe('42501')
  await pause(true).throwOnError()
  const read = await owner.client
    .from('flow_pauses')
    .select('reason')
    .eq('workspace_id', team.workspaceId)
    .throwOnError()
  expect(read.data).toEqual([{ reason: 'Too many mails' }])

  const steps = [
    {
      id: '1',
      step_type: 'trigger',
      action_type: 'SCHEDULING.SCHEDULED',
      config: { schedule: { frequency: 'daily' } },
    },
    { id: '2', step_type: 'condition', action_type: 'condition', config: { conditions: [] } },
  ]
  const automation = { workspace_id: team.workspaceId, name: 'Every day', steps, is_active: true }
  const { data } = await owner.client.from('flow_automations').insert(automation).select('id').single().throwOnError()
  const runs = async () => {
    const found = owner.client.from('flow_automation_runs').select('id').eq('automation_id', data.id)
    return (await found.throwOnError()).data.length
  }
  const tomorrow = new Date(Date.now() + 25 * 3600_000)
  await runJobs('start-scheduled-automation', tomorrow)
  expect(await runs()).toBe(0)
  await pause(false).throwOnError()
  await runJobs('start-scheduled-automation')
  expect(await runs()).toBe(1)
})
