import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('counts members and replies, numbers tasks, and closes deals by their stage', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client, userId: user_id } = people.editor
  const [channel_id, parent_id] = [crypto.randomUUID(), crypto.randomUUID()]
  await client
    .from('chat_channels')
    .insert({ id: channel_id, workspace_id, name: 'kiln', type: 'public' })
    .throwOnError()
  const members = Object.values(people).map(({ userId }) => ({ workspace_id, channel_id, user_id: userId }))
  await client.from('chat_channel_members').insert(members).throwOnError()
  const message = { workspace_id, channel_id, user_id, content: 'Cone 6?' }
  await client
    .from('chat_messages')
    .insert({ ...message, id: parent_id })
    .throwOnError()
  await client
    .from('chat_messages')
    .insert([message, message].map((reply) => ({ ...reply, parent_id })))
    .throwOnError()
  const { data: channel } = await client
    .from('chat_channels')
    .select('member_count')
    .eq('id', channel_id)
    .single()
    .throwOnError()
  const { data: thread } = await client
    .from('chat_messages')
    .select('reply_count')
    .eq('id', parent_id)
    .single()
    .throwOnError()
  expect([channel.member_count, thread.reply_count]).toEqual([2, 2])

  const tasks = ['Load', 'Fire'].map((title) => ({ workspace_id, title, source: 'crm' }))
  await client.from('tasks').insert(tasks).throwOnError()
  const { data: numbered } = await client.from('hub_crm_tasks').select('title, task_number').order('task_number')
  expect(numbered).toEqual([
    { title: 'Load', task_number: 1 },
    { title: 'Fire', task_number: 2 },
  ])

  const deal = { id: crypto.randomUUID(), workspace_id, name: 'Retail launch' }
  await client
    .from('hub_deals')
    .insert({ ...deal, stage: 'won' })
    .throwOnError()
  const closing = () => client.from('hub_deals').select('is_won, is_closed, actual_close_date').single().throwOnError()
  expect((await closing()).data).toEqual({ is_won: true, is_closed: true, actual_close_date: expect.any(String) })
  await client.from('hub_deals').update({ stage: 'proposal' }).eq('id', deal.id).throwOnError()
  expect((await closing()).data).toEqual({ is_won: false, is_closed: false, actual_close_date: null })
})
