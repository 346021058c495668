import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

async function newChannel(channelType = 'private') {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor } = people
  const id = crypto.randomUUID()
  const channel = { id, workspace_id: workspaceId, name: 'kiln-room', type: channelType }
  const backend = backendItself()
  await backend.from('chat_channels').insert(channel).throwOnError()
  const members = [owner, editor].map(({ userId }) => ({ workspace_id: workspaceId, channel_id: id, user_id: userId }))
  await backend.from('chat_channel_members').insert(members).throwOnError()
  const start = ({ client }: typeof owner) =>
    callFunction(client, 'meeting-manager', { action: 'start-huddle', channelId: id })
  const join = async (person: typeof owner) => {
    const { meetingCode: code } = await start(person)
    const seat = await callFunction(person.client, 'meeting-manager', { action: 'join', code })
    const ask = async (body: object) => {
      const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/meeting-manager`, {
        method: 'POST',
        headers: { authorization: `Bearer ${seat.token}`, apikey: 'sb_publishable_local' },
        body: JSON.stringify(body),
      })
      return answer.json()
    }
    return { code, ask }
  }
  const read = async () => {
    const { data } = await owner.client
      .from('chat_huddles')
      .select('present_ids, participant_ids, ended_at, message:chat_messages(content_type, attachments)')
      .eq('channel_id', id)
      .throwOnError()
    return data
  }
  return { id, workspaceId, people, start, join, read }
}

it('brings people of a conversation into one room, and says there how long they talked', async () => {
  const { people, join, start, read } = await newChannel()
  const { owner, editor, viewer } = people
  expect(await start(viewer)).toEqual({ refused: 403 })
  const [first, second] = [await join(owner), await join(editor)]
  expect(second.code).toBe(first.code)
  expect(await callFunction(viewer.client, 'meeting-manager', { action: 'join', code: first.code })).toEqual({
    refused: 404,
  })
  expect(await callFunction(newVisitor(), 'meeting-manager', { action: 'door', code: first.code })).toEqual({
    refused: 404,
  })
  expect((await viewer.client.from('meetings').select().eq('meeting_code', first.code).throwOnError()).data).toEqual([])
  expect(await read()).toMatchObject([
    {
      present_ids: [owner.userId, editor.userId],
      message: { content_type: 'system', attachments: [{ status: 'active' }] },
    },
  ])

  await first.ask({ action: 'leave' })
  expect(await read()).toMatchObject([{ present_ids: [editor.userId], ended_at: null }])
  await second.ask({ action: 'leave' })
  const [over] = await read()
  expect(over).toMatchObject({
    present_ids: [],
    participant_ids: [owner.userId, editor.userId],
    message: { attachments: [{ kind: 'huddle', status: 'ended', durationSecs: expect.any(Number) }] },
  })
  expect((await start(owner)).meetingCode).not.toBe(first.code)
})

it('leads out of the huddle whoever loses the conversation', async () => {
  const { id, people, join, read } = await newChannel()
  const { owner, editor } = people
  await join(owner)
  const lost = await join(editor)
  await owner.client
    .from('chat_channel_members')
    .delete()
    .eq('channel_id', id)
    .eq('user_id', editor.userId)
    .throwOnError()
  expect(await read()).toMatchObject([{ present_ids: [owner.userId] }])
  expect(await lost.ask({ action: 'stay', isNew: true })).toMatchObject({ state: 'ended', people: [] })
})

it('shows nobody in the lists whose browser has crashed, and again whoever comes back', async () => {
  const { people, join, read } = await newChannel()
  const { owner, editor } = people
  await join(owner)
  const silent = await join(editor)
  const seats = backendItself().from('media_sessions')
  await seats
    .update({ seen_at: new Date(Date.now() - 100_000).toISOString() })
    .eq('user_id', editor.userId)
    .throwOnError()
  await runJobs('end-empty-meetings')
  expect(await read()).toMatchObject([{ present_ids: [owner.userId], ended_at: null }])
  await silent.ask({ action: 'stay' })
  await runJobs('end-empty-meetings')
  expect(await read()).toMatchObject([{ present_ids: [owner.userId, editor.userId] }])
})

it('keeps a huddle open for somebody who only reloads the page', async () => {
  const { people, join, read } = await newChannel()
  const { ask, code } = await join(people.owner)
  await ask({ action: 'leave', isComingBack: true })
  await runJobs('end-empty-meetings')
  expect(await read()).toMatchObject([{ ended_at: null }])
  expect((await join(people.owner)).code).toBe(code)
})

it('calls the other one of two people until they decline, and tells them of it if they missed it', async () => {
  const { id, workspaceId, people, join, read } = await newChannel('direct')
  const { owner, editor, viewer } = people
  const missed = async () => {
    const news = editor.client.from('notifications').select('title').eq('type', 'missed_huddle')
    return (await news.throwOnError()).data
  }
  const first = await join(owner)
  const open = editor.client.from('chat_huddles').select('id').is('ended_at', null).single()
  const { id: ringing } = (await open.throwOnError()).data
  await editor.client.rpc('decline_huddle', { p_id: ringing }).throwOnError()
  await first.ask({ action: 'leave' })
  expect(await missed()).toEqual([])
  const second = await join(owner)
  await second.ask({ action: 'leave' })
  expect(await missed()).toEqual([{ title: 'Missed huddle with owner' }])
  const past = await editor.client.rpc('list_past_huddles', { p_workspace_id: workspaceId }).throwOnError()
  const call = { channel_id: id, participant_ids: [owner.userId], missed_by: editor.userId }
  expect(past.data).toMatchObject([call, call])
  expect((await viewer.client.rpc('list_past_huddles', { p_workspace_id: workspaceId }).throwOnError()).data).toEqual(
    [],
  )
  expect(await read()).toMatchObject([
    { message: { attachments: [{ status: 'ended', isMissed: true }] } },
    { message: { attachments: [{ status: 'ended', isMissed: true }] } },
  ])
})
