import { afterEach, expect, it, vi } from 'vitest'
import { createDraftSaver } from './draftSaver'

afterEach(() => vi.useRealTimers())

it('saves the latest text once people pause, never two at a time, and keeps what failed', async () => {
  vi.useFakeTimers()
  const answers: { resolve: () => void; reject: (error: Error) => void }[] = []
  const save = vi.fn((_text: string) => new Promise<void>((resolve, reject) => answers.push({ resolve, reject })))
  const states: string[] = []
  const saver = createDraftSaver(save, (state) => states.push(state))
  saver.change('a')
  await vi.advanceTimersByTimeAsync(1500)
  saver.change('ab')
  await vi.advanceTimersByTimeAsync(1500)
  expect(save).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(500)
  saver.change('abc')
  await vi.advanceTimersByTimeAsync(2000)
  expect(save.mock.calls).toEqual([['ab']])
  answers[0]?.resolve()
  await vi.advanceTimersByTimeAsync(0)
  expect(save).toHaveBeenLastCalledWith('abc')
  answers[1]?.reject(new Error('offline'))
  await vi.advanceTimersByTimeAsync(0)
  expect(states.at(-1)).toBe('unsaved')

  void saver.flush()
  await vi.advanceTimersByTimeAsync(0)
  expect(save).toHaveBeenCalledTimes(3)
  saver.change('late')
  const ended = saver.end()
  answers[2]?.resolve()
  await ended
  await vi.advanceTimersByTimeAsync(5000)
  expect(save).toHaveBeenCalledTimes(3)
})
