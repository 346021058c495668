import { expect, it, vi } from 'vitest'
import { enqueueTemplatePrefetch } from './templatePrefetch'

it('fetches each picture once, and none when the phone application forbids it', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'debug').mockReturnValue()
  const fetched = () =>
    [...document.head.querySelectorAll('link[rel=prefetch]')].map((link) => link.getAttribute('href'))
  window.__APP_CONFIG__ = { enableTemplatePrefetch: 'false' }
  enqueueTemplatePrefetch(['/a.webp'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(fetched()).toEqual([])
  window.__APP_CONFIG__ = undefined
  enqueueTemplatePrefetch(['/a.webp', '', '/a.webp', '/b.webp', '/c.webp'], { lookAhead: 2 })
  enqueueTemplatePrefetch(['/b.webp'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(fetched()).toEqual(['/a.webp', '/b.webp'])
})
