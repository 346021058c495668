import { expect, it } from 'vitest'
import { newMachine, newTeam } from '~/tools/testPeople'

async function call(name: string, body: object, token = 'sb_publishable_local') {
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${token}`, apikey: 'sb_publishable_local', 'x-forwarded-for': newMachine() },
    body: JSON.stringify(body),
  })
  return { status: answer.status, ...(await answer.json()) }
}

it('keeps what people in a meeting write and send for whoever comes later or may open its notes, and for nobody else', async () => {
  const { workspaceId, people } = await newTeam('editor', 'viewer')
  const editor = people.editor.session.access_token
  const settings = { waitingRoom: true, guestsAllowed: true }
  const { meetingCode: code } = await call(
    'meeting-manager',
    { action: 'create-meeting', workspaceId, settings },
    editor,
  )
  const { token } = await call('meeting-manager', { action: 'join', code }, editor)
  const guest = await call('meeting-manager', { action: 'join', code, name: 'Henrik' })
  expect((await call('meeting-chat', { action: 'read' }, guest.token)).status).toBe(403)

  const { key, path } = await call('meeting-chat', { action: 'file' }, token)
  const file = { key, name: 'prices.pdf', mime: 'application/pdf' }
  const id = crypto.randomUUID()
  const message = { action: 'write', id, content: 'The prices', files: [file] }
  expect((await call('meeting-chat', message, token)).status).toBe(404)
  await fetch(process.env.TEST_BACKEND + path, { method: 'PUT', body: '%PDF', headers: { 'content-type': file.mime } })
  for (let time = 0; time < 2; time++) expect((await call('meeting-chat', message, token)).status).toBe(200)

  await call('meeting-manager', { action: 'admit', seatId: guest.seatId }, token)
  const react = { action: 'react', id, emoji: '👏' }
  await Promise.all([call('meeting-chat', react, token), call('meeting-chat', react, guest.token)])
  const { messages, me } = await call('meeting-chat', { action: 'read' }, guest.token)
  expect(messages).toMatchObject([{ content: 'The prices', attachments: [{ name: 'prices.pdf' }] }])
  expect(messages[0].reactions['👏'].toSorted()).toEqual([people.editor.userId, me].toSorted())
  const answer = await fetch(process.env.TEST_BACKEND + messages[0].attachments[0].url)
  expect(await answer.text()).toBe('%PDF')
  expect((await people.editor.client.from('meeting_messages').select()).data ?? []).toEqual([])

  /** What stands with notes that were made a while after the meeting has begun. */
  async function readWithNotes(person: keyof typeof people, after: number, maker = people.editor) {
    const begun = Date.now() + after
    const times = { started_at: new Date(begun).toISOString(), ended_at: new Date(begun + 60_000).toISOString() }
    const recording = { id: crypto.randomUUID(), workspace_id: workspaceId, user_id: maker.userId }
    await maker.client
      .from('notetaker_transcriptions')
      .insert({ ...recording, ...times, meeting_id: guest.meetingId })
      .throwOnError()
    const asked = { action: 'of-notes', recordingId: recording.id }
    const answer = await call('meeting-chat', asked, people[person].session.access_token)
    return answer.messages?.map(({ content }: { content: string }) => content) ?? answer.status
  }
  expect(await readWithNotes('editor', 1000)).toEqual(['The prices'])
  // Another time of the same series.
  expect(await readWithNotes('editor', -3 * 3_600_000)).toEqual([])
  expect(await readWithNotes('viewer', 1000)).toBe(404)
  // Notes of their own that name the meeting, though they were never in it.
  expect(await readWithNotes('viewer', 1000, people.viewer)).toEqual([])
})
