import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createThumbnailQueue } from './thumbnailQueue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('makes two pictures at a time, each once, and goes on after one that hangs', async () => {
  const begun: string[] = []
  const onEmpty = vi.fn()
  const queue = createThumbnailQueue(async ({ projectId }) => {
    begun.push(projectId)
    await new Promise((resolve) => projectId !== 'hangs' && setTimeout(resolve, 1000))
  }, onEmpty)
  for (const projectId of ['hangs', 'cup', 'cup', 'bowl', 'vase'])
    queue.add({ projectId, workspaceId: 'halden', kind: 'design' })
  expect(begun).toEqual(['hangs', 'cup'])
  await vi.advanceTimersByTimeAsync(1500)
  expect(begun).toEqual(['hangs', 'cup', 'bowl'])
  await vi.advanceTimersByTimeAsync(2000)
  expect(begun).toEqual(['hangs', 'cup', 'bowl', 'vase'])
  expect(onEmpty).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(onEmpty).toHaveBeenCalledOnce()
})
