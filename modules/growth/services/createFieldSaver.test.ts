import { afterEach, expect, it, vi } from 'vitest'
import { createFieldSaver, type SavedState } from './createFieldSaver'

afterEach(() => void vi.useRealTimers())

it('says that all is saved once somebody has taken back what they typed', async () => {
  vi.useFakeTimers()
  const [store, told] = [vi.fn(() => Promise.resolve()), [] as SavedState[]]
  const saver = createFieldSaver({ first: { title: 'Kiln' }, store, tell: (state) => void told.push(state) })
  saver.want({ title: 'Kilns' })
  saver.want({ title: 'Kiln' })
  await vi.advanceTimersByTimeAsync(1000)
  expect(told).toEqual(['saving', 'saved'])
  expect(store).not.toHaveBeenCalled()
})
