import { readFileSync } from 'node:fs'
import { afterAll, expect, it } from 'vitest'
import { backendWithAi } from '~/tools/backendWithAi'
import { callFunction, newTeam } from '~/tools/testPeople'

const heard: { audio: string }[] = []
const backend = await backendWithAi((request, answer) => {
  void request.toArray().then((pieces) => {
    heard.push(JSON.parse(Buffer.concat(pieces).toString()))
    const words = [
      { text: 'Cobalt', start: 0.4, end: 0.9 },
      { text: '(laughs)', type: 'audio_event', start: 1, end: 2 },
      { text: 'glaze.', type: 'word', start: 2.1, end: 2 },
      { text: 'lost' },
    ]
    answer.end(JSON.stringify({ text: 'Cobalt glaze.', words }))
  })
})
afterAll(() => backend.stop())

const film = readFileSync('backend/sample/videos/films/wire-cut.webm')
const asked = { videoBase64: film.toString('base64'), mimeType: 'video/webm;codecs=vp8,opus' }

it('sends the sound of a film alone, and answers its words with their times', async () => {
  const { client } = await backend.signIn('maya')
  expect(await callFunction(client, 'glinto-transcribe-video', asked)).toEqual({
    transcript: 'Cobalt glaze.',
    words: [
      { text: 'Cobalt', start: 0.4, end: 0.9 },
      { text: 'glaze.', start: 2.1, end: 2.1 },
    ],
  })
  expect(heard[0]?.audio).toMatch(/^data:audio\//)
  const broken = { ...asked, videoBase64: 'AAAA' }
  expect(await callFunction(client, 'glinto-transcribe-video', broken)).toEqual({ refused: 422 })
})

it('invents no words where nobody can write them down', async () => {
  const { client } = (await newTeam('owner')).people.owner
  expect(await callFunction(client, 'glinto-transcribe-video', asked)).toEqual({ refused: 501 })
})
