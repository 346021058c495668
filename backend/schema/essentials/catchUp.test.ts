import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('counts what waits as the list shows it, and once what a notice tells of', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const day = (from: number) => new Date(Date.now() + from * 86_400_000).toISOString().slice(0, 10)
  const count = async () => {
    const wish = { p_workspace_id: workspace_id, p_until: `${day(1)}T00:00:00Z`, p_today: day(0) }
    return (await editor.client.rpc('count_catch_up', wish).throwOnError()).data
  }
  const task = { workspace_id, assigned_to: editor.userId }
  await editor.client
    .from('hub_tasks')
    .insert([
      { ...task, title: 'Order clay' },
      { ...task, title: 'Fire the kiln', due_date: day(0) },
      { ...task, title: 'Next week', due_date: day(7) },
    ])
    .throwOnError()
  expect(await count()).toBe(2)
  // The bell counts the notice already.
  await owner.client
    .from('hub_tasks')
    .insert({ ...task, title: 'Asked for' })
    .throwOnError()
  expect(await count()).toBe(2)
  await editor.client.from('notifications').update({ is_read: true }).eq('user_id', editor.userId).throwOnError()
  expect(await count()).toBe(3)
})
