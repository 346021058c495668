/*
 * Checks that a scheduled automation stays still while its workspace is paused or suspended, and
 * catches up once that is over. Both tests build the same daily automation with `everyDay`, run
 * the job that starts automations while the block holds, lift the block, run the job again and
 * count the runs. The order matters: the first job run has to fall inside the block, or there is
 * nothing to catch up on.
 */
import { expect, it } from 'vitest'
import { backendItself, newPerson, newTeam, runJobs } from '~/tools/testPeople'

type Owner = Awaited<ReturnType<typeof newTeam<'owner'>>>['people']['owner']

/** An automation that comes round every day, and how often it has run. */
async function everyDay({ client }: Owner, workspace_id: string) {
  const steps = [
    {
      id: '1',
      step_type: 'trigger',
      action_type: 'SCHEDULING.SCHEDULED',
      config: { schedule: { frequency: 'daily' } },
    },
    { id: '2', step_type: 'condition', action_type: 'condition', config: { conditions: [] } },
  ]
  const row = { workspace_id, name: 'Every day', steps, is_active: true }
  const { data } = await client.from('flow_automations').insert(row).select('id').single().throwOnError()
  // Counts anew at each call, so one helper serves before and after the block is lifted.
  const runs = async () => {
    const found = client.from('flow_automation_runs').select('id').eq('automation_id', data.id)
    return (await found.throwOnError()).data.length
  }
  return { id: data.id, runs }
}
/**
 * An hour more than a day, so a daily schedule is due by then whatever the time is now.
 */
const tomorrow = () => new Date(Date.now() + 25 * 3600_000)

it('starts nothing while automations are paused, and does what was due afterwards, once', async () => {
  const [operator, team] = await Promise.all([newPerson('Robin'), newTeam('owner')])
  const { owner } = team.people
  // The role on the platform is what allows the pause. The owner of the workspace has none and
  // gets 42501, the Postgres code for missing rights.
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

  const { runs } = await everyDay(owner, team.workspaceId)
  await runJobs('start-scheduled-automation', tomorrow())
  expect(await runs()).toBe(0)
  await pause(false).throwOnError()
  // What was held back above has to start now, and as one run.
  await runJobs('start-scheduled-automation')
  expect(await runs()).toBe(1)
})

it('keeps automations on while their company is suspended, and does what was due afterwards', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { id, runs } = await everyDay(people.owner, workspaceId)
  const suspend = (is_suspended: boolean) =>
    backendItself().from('workspaces').update({ is_suspended }).eq('id', workspaceId).throwOnError()
  await suspend(true)
  await runJobs('start-scheduled-automation', tomorrow())
  await suspend(false)
  await runJobs('start-scheduled-automation')
  // Goes on to the job that carries runs out, so that `is_active` is read after that one has had
  // its turn, too.
  await runJobs('run-automation')
  const { data } = await people.owner.client.from('flow_automations').select('is_active').eq('id', id).single()
  expect([data, await runs()]).toEqual([{ is_active: true }, 1])
})
