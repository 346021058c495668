import { expect, it, vi } from 'vitest'
import { enqueueTemplatePrefetch } from './templatePrefetch'

it('fetches each picture once, a few at a time, and none when the phone application forbids it', async () => {
  vi.useFakeTimers()
  const made: { src: string; onload: () => void }[] = []
  vi.stubGlobal(
    'Image',
    class {
      constructor() {
        made.push(this as never)
      }
    },
  )
  const fetched = async () => {
    await vi.advanceTimersByTimeAsync(1000)
    return made.map(({ src }) => src).join('')
  }
  window.__APP_CONFIG__ = { enableTemplatePrefetch: 'false' }
  enqueueTemplatePrefetch(['a'])
  expect(await fetched()).toBe('')
  window.__APP_CONFIG__ = undefined
  enqueueTemplatePrefetch(['a', '', 'a', 'b', 'c', 'd', 'e', 'f'], { lookAhead: 5 })
  enqueueTemplatePrefetch(['b'])
  expect(await fetched()).toBe('abcd')
  made[0]?.onload()
  expect(await fetched()).toBe('abcde')
})
