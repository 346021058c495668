import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { formatDraftAge } from './drafts'
import { createPersistence } from './persistence'
import { createSaveDocument, type SaveResult } from './saveDocument'
import { startAutosave } from './startAutosave'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function setup(save: (isAutosave: boolean) => SaveResult | Promise<SaveResult> = () => true) {
  const persistence = createPersistence()
  const performSave = vi.fn(async (isAutosave: boolean) => save(isAutosave))
  const commitInteraction = vi.fn()
  return {
    persistence,
    performSave,
    commitInteraction,
    saveDocument: createSaveDocument({ persistence, performSave, commitInteraction }),
  }
}

it('makes one more save for all who ask while one runs, for the last reason', async () => {
  const { persistence, performSave, saveDocument } = setup()
  persistence.markDirty()
  const results = [saveDocument('autosave'), saveDocument('autosave'), saveDocument('manual'), saveDocument('manual')]
  await vi.runAllTimersAsync()
  expect(await Promise.all(results)).toEqual([true, true, true, true])
  expect(performSave.mock.calls).toEqual([[true], [false]])
})

it('finishes what is being done even where there is nothing to save', async () => {
  const { performSave, commitInteraction, saveDocument } = setup()
  expect(await saveDocument('autosave')).toBeUndefined()
  expect(commitInteraction).toHaveBeenCalledOnce()
  expect(performSave).not.toHaveBeenCalled()
  expect(await saveDocument('manual')).toBe(true)
})

it('is free for the next save after one that threw', async () => {
  const { persistence, saveDocument } = setup(() => Promise.reject(new Error('No room')))
  persistence.markDirty()
  expect(await saveDocument('manual')).toBe(false)
  expect(persistence.state.get()).toMatchObject({ isDirty: true, isSaving: false, saveError: 'No room' })
  expect(await saveDocument('manual')).toBe(false)
})

it('saves steady work again and again, though every save leaves a change behind', async () => {
  const { persistence, performSave, saveDocument } = setup(async () => {
    await new Promise((resolve) => setTimeout(resolve, 1500))
    return true
  })
  const stop = startAutosave(persistence, saveDocument)
  for (let second = 0; second < 50; second += 1) {
    persistence.markDirty()
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(performSave).toHaveBeenCalledTimes(3)
  stop()
})

it('tries a failed save again by itself, ever more slowly, and at once when the connection returns', async () => {
  const { persistence, performSave, saveDocument } = setup(() => false)
  const stop = startAutosave(persistence, saveDocument)
  persistence.markDirty()
  const times: number[] = []
  performSave.mockImplementation(async () => {
    times.push(Date.now())
    return false
  })
  const start = Date.now()
  await vi.advanceTimersByTimeAsync(150_000)
  expect(times.map((time) => time - start)).toEqual([2000, 7000, 22_000, 82_000, 142_000])
  onlineMonitor.setOnline(false)
  onlineMonitor.setOnline(true)
  await vi.advanceTimersByTimeAsync(10)
  expect(times).toHaveLength(6)
  stop()
})

it.each([
  [59, 'just now'],
  [59 * 60, '59 min ago'],
  [23 * 3600, '23 h ago'],
  [49 * 3600, '2 d ago'],
])('tells the age of %i seconds', (seconds, words) => {
  expect(formatDraftAge(0, seconds * 1000)).toBe(words)
})

it('leaves heavy work until nothing was touched for a while', () => {
  const work = vi.fn<() => void>()
  whenAtRest(work, 6000)
  vi.advanceTimersByTime(5000)
  window.dispatchEvent(new Event('wheel'))
  vi.advanceTimersByTime(5000)
  expect(work).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(work).toHaveBeenCalledOnce()
  const giveUp = whenAtRest(work, 6000)
  giveUp()
  vi.advanceTimersByTime(9000)
  expect(work).toHaveBeenCalledOnce()
})
