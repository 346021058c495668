import { expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor } from '~/tools/testPeople'

it('tells viewers of a webinar when it begins and ends, and lets only its host say so', async () => {
  const { workspaceId, people } = await newTeam('editor', 'viewer')
  const { editor, viewer } = people
  const made = await callFunction(editor.client, 'meeting-manager', {
    action: 'create-meeting',
    workspaceId,
    title: 'Glazing at home',
    settings: { format: 'webinar', access: 'workspace' },
  })
  const code = made.meetingCode
  const seatOf = async ({ client }: typeof editor) => {
    const { token } = await callFunction(client, 'meeting-manager', { action: 'join', code })
    return async (name: string, body: object) => {
      const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, {
        method: 'POST',
        headers: { authorization: `Bearer ${token}`, apikey: 'sb_publishable_local' },
        body: JSON.stringify(body),
      })
      return answer.status
    }
  }
  const watch = () => callFunction(newVisitor(), 'realtimekit-meeting', { action: 'get-livestream', meetingCode: code })
  const [host, guest] = [await seatOf(editor), await seatOf(viewer)]
  expect(await watch()).toMatchObject({ status: 'idle', title: 'Glazing at home', playbackUrl: null })
  const offer = { meetingCode: code, sdp: 'v=0' }
  expect(await callFunction(newVisitor(), 'webinar-playback', offer)).toEqual({ refused: 404 })
  expect(await guest('realtimekit-meeting', { action: 'start-livestream' })).toBe(403)
  expect(await host('realtimekit-meeting', { action: 'start-livestream' })).toBe(200)
  expect(await watch()).toMatchObject({ status: 'live', playbackUrl: expect.any(String) })
  // Whoever presented last ends it by leaving.
  await guest('meeting-manager', { action: 'leave' })
  await host('meeting-manager', { action: 'leave' })
  expect(await watch()).toMatchObject({ status: 'ended', playbackUrl: null })
  const unknown = { action: 'get-livestream', meetingCode: 'abc-defg-hij' }
  expect(await callFunction(newVisitor(), 'realtimekit-meeting', unknown)).toMatchObject({ status: 'not-found' })
})
