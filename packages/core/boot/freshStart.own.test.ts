import { afterEach, expect, it, vi } from 'vitest'
import { isReplaced, untilStaying, watchLeaving } from '~/packages/core/boot/freshStart'

const entry = '<script type="module" src="/assets/main-1.js"></script>'

afterEach(() => {
  vi.unstubAllGlobals()
  document.head.innerHTML = ''
})

it.each([
  ['the same release', new Response(`<head>${entry}</head>`), false],
  ['a newer release', new Response(entry.replace('main-1', 'main-2')), true],
  ['a server that fails', new Response('Bad gateway', { status: 502 }), false],
])('hears from %s whether there is another one', async (_, answer, isNew) => {
  document.head.innerHTML = entry
  vi.stubGlobal('fetch', async () => answer)
  expect(await isReplaced()).toBe(isNew)
})

it('starts nothing anew while somebody leaves, and does where they stay', async () => {
  vi.useFakeTimers()
  const goOn = vi.fn()
  dispatchEvent(new Event('beforeunload'))
  await untilStaying()
  const unwatch = watchLeaving()
  dispatchEvent(new Event('beforeunload'))
  void untilStaying().then(goOn)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(goOn).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(goOn).toHaveBeenCalled()
  unwatch()
  vi.useRealTimers()
})
