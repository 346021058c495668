import { strFromU8, unzipSync } from 'fflate'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { refusal } from '~/packages/db/backendError'
import type { ProjectFile } from '~/shared/nav/feature'
import { collectFiles } from './collectFiles'
import { zipOf } from '~/shared/files/zipOf'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const fileOf = (name: string): ProjectFile => ({ name, file: new Blob([name], { type: 'text/plain' }) })

it('leaves out what fails, hangs or is empty, and numbers the others by their place', async () => {
  const seen: string[] = []
  const collecting = collectFiles(
    ['Cup', 'Refused', 'Hangs', 'Empty', 'a/b plan'],
    async (name) => {
      if (name === 'Refused') throw refusal('Its template does not allow it')
      if (name === 'Hangs') return new Promise<never>(() => undefined)
      return name === 'Empty' ? [] : [fileOf(name), fileOf(name)]
    },
    { signal: new AbortController().signal, onProgress: (done, name) => seen.push(`${done} ${name}`) },
  )
  await vi.runAllTimersAsync()
  const { files, leftOut } = await collecting
  expect(seen).toEqual(['0 Cup', '1 Refused', '2 Hangs', '3 Empty', '4 a/b plan'])
  expect(leftOut).toEqual([
    { project: 'Refused', why: 'failed', refusal: 'Its template does not allow it' },
    { project: 'Hangs', why: 'slow', refusal: undefined },
    { project: 'Empty', why: 'empty' },
  ])
  const unpacked = unzipSync(new Uint8Array(await (await zipOf(files)).arrayBuffer()))
  expect(Object.keys(unpacked)).toEqual(['01-Cup', '02-Cup', '03-a b plan', '04-a b plan'])
  expect(strFromU8(unpacked['03-a b plan']!)).toBe('a/b plan')
})

it('waits for long work that tells of itself, and ends at once when it is cancelled', async () => {
  const cancelling = new AbortController()
  let isStopped = false
  const collecting = collectFiles(
    ['Film', 'Endless film'],
    async (name, { signal, goesOn }) => {
      signal.addEventListener('abort', () => (isStopped = name === 'Endless film'))
      for (let minute = 0; minute < 10; minute++) {
        await new Promise((resolve) => setTimeout(resolve, 60_000))
        goesOn()
        if (name === 'Endless film') cancelling.abort()
      }
      return [fileOf(name)]
    },
    { signal: cancelling.signal, onProgress: () => undefined },
  )
  const ended = expect(collecting).rejects.toThrow('aborted')
  await vi.runAllTimersAsync()
  await ended
  expect(isStopped).toBe(true)
})
