import { afterEach, expect, it, vi } from 'vitest'
import { isReplaced } from '~/packages/core/boot/freshStart'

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
