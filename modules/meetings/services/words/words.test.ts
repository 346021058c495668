import { expect, it, onTestFinished } from 'vitest'
import { runSpeechService } from '~/tools/outside/speech.mjs'
import { mergeActionItems } from '~/packages/core/meetings/mergeActionItems'
import { type Heard, openSpeechSocket, toSamples } from './speechSocket'

const promise = { text: "I'll send the price list by Friday.", assignee: 'Jonas' }

it('takes what is said twice, or nearly so, for one item', () => {
  const first = mergeActionItems(
    [],
    [promise, promise, { text: '  ' }, { text: 'Order oak', priority: 'urgent', type: 'note' }],
  )
  expect(first).toMatchObject([
    { ...promise, id: 'ill send the price list by friday', dueDate: null },
    { priority: 'medium', type: 'task', assignee: null },
  ])
  const again = [{ text: 'We will send the price list on Friday' }]
  expect(mergeActionItems(first, again)).toHaveLength(3)
  expect(mergeActionItems(first, again, { nearDuplicates: true })).toEqual(first)
  expect(mergeActionItems([], [promise], { excluded: new Set(['ill send the price list by friday']) })).toEqual([])
})

it.each([48_000, 44_100, 16_000, 8000])('sends a second that was recorded at %d as 16 000 samples', (rate) => {
  const samples = toSamples(new Float32Array(rate).fill(0.5), rate)
  expect([samples.length, samples[0], samples.at(-1)]).toEqual([16_000, 16_383, 16_383])
})

it('writes down what the live transcription hears', async () => {
  const service = await runSpeechService()
  onTestFinished(service.stop)
  const heard: Heard[] = []
  const ended = new Promise<void>((resolve) => {
    const socket = openSpeechSocket(
      service.address,
      (words) => heard.push(words),
      () => resolve(),
    )
    const timer = setInterval(() => socket.send(new Int16Array(4000)), 5)
    onTestFinished(() => clearInterval(timer))
  })
  await expect.poll(() => heard.at(-1)).toEqual({ text: promise.text, isFinal: true })
  expect(heard[0]).toEqual({ text: "I'll send", isFinal: false })
  service.stop()
  await ended
})
