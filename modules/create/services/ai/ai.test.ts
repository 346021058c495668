import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addressOf } from '~/packages/db/authRetryFetch'
import { AiProvider } from './AiProvider'
import { generateImageJob } from './generateImageJob'

type Answer = Record<string, unknown>

/** Speaks for the gateway: starts a job, and says how it is each time it is asked. */
function standIn(started: Answer, ...states: Answer[]) {
  const asked: Answer[] = []
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const body: Answer = await new Request(new URL(addressOf(input), 'http://a.example'), init).json()
    asked.push(body)
    if (body._action !== 'poll') return Response.json(started)
    return Response.json(states.length > 1 ? states.shift() : states[0])
  })
  return asked
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** Where the work ends, however long it takes. */
async function outcomeOf<Result>(work: Promise<Result>): Promise<Result | string> {
  const outcome = work.catch((error: Error) => error.message)
  await vi.runAllTimersAsync()
  return outcome
}

it('takes a picture that is ready at once, without asking further', async () => {
  const asked = standIn({ image_url: 'https://a.example/1.png', actual_credits: 4 })
  expect(await outcomeOf(generateImageJob({ prompt: 'A cup' }))).toEqual({ url: 'https://a.example/1.png', credits: 4 })
  expect(asked).toMatchObject([{ _action: 'image', model: 'imagen-4', aspect_ratio: '1:1', prompt: 'A cup' }])
})

it.each([
  [
    { status: 'completed', response_body: { images: [{ url: 'b.png' }], actual_credits: 2 } },
    { url: 'b.png', credits: 2 },
  ],
  [{ status: 'completed' }, 'Image generation completed but no result URL was returned'],
  [{ status: 'failed', error: 'Too many cups' }, 'Too many cups'],
  [{ status: 'failed' }, 'Image generation failed'],
  [{ status: 'processing' }, 'Image generation timed out. Please try again.'],
])('follows a job to its end: %j', async (last, outcome) => {
  const asked = standIn({ id: 'job/1' }, { status: 'queued' }, last)
  expect(await outcomeOf(generateImageJob({ prompt: 'A cup' }))).toEqual(outcome)
  expect(asked[1]).toMatchObject({ _action: 'poll', _jobId: 'job/1' })
  expect(asked).toHaveLength(last.status === 'processing' ? 91 : 3)
})

it('fails where no job began, and stops asking when nobody waits any more', async () => {
  standIn({})
  const fails = 'Image generation failed to start (no job id returned)'
  expect(await outcomeOf(generateImageJob({ prompt: 'A cup' }))).toBe(fails)
  const asked = standIn({ id: '1' }, { status: 'queued' })
  const waiting = new AbortController()
  const outcome = generateImageJob({ prompt: 'A cup', signal: waiting.signal }).catch((error: Error) => error.name)
  await vi.advanceTimersByTimeAsync(5000)
  waiting.abort()
  await vi.runAllTimersAsync()
  expect(await outcome).toBe('AbortError')
  expect(asked).toHaveLength(3)
})

it('asks for a picture of the shape of its place, and waits for films', async () => {
  const asked = standIn({ result_url: 'c.png' })
  for (const [width, height] of [
    [1200, 628],
    [0, 628],
    [300, 400],
  ]) {
    await outcomeOf(AiProvider.generateImage({ prompt: 'A cup', width, height }))
  }
  expect(asked.map((body) => body.aspect_ratio)).toEqual(['16:9', '1:1', '9:16'])
  standIn({ id: '2' }, { status: 'queued' }, { status: 'completed', result_url: 'd.mp4', actual_credits: 60 })
  const film = await outcomeOf(AiProvider.generateVideo({ prompt: 'A cup turns' }))
  expect(film).toEqual({ videoUrl: 'd.mp4', credits: 60 })
})

it('never takes the plain answer of the backend for a text', async () => {
  const choices = [{ message: { content: 'Kiln master' } }]
  standIn({ id: '1', model: 'm', choices, actual_credits: 1 })
  expect(await outcomeOf(AiProvider.generateText({ prompt: 'A role' }))).toEqual({ text: 'Kiln master', credits: 1 })
  standIn({ id: 'plain-1', model: 'm', choices })
  expect(await outcomeOf(AiProvider.generateText({ prompt: 'A role' }))).toBe('AI is not available here yet')
})
