import { expect, it } from 'vitest'
import { denoise, type DenoiseProgress } from './denoiseVideo'
import { readSilences } from './detectSilences'
import { loadOnce, type Transcoder } from './transcoder'

/** A transcoder that keeps files as a real one does, and reports half of the way. */
function newTranscoder(code = 0) {
  const files = new Map<string, Uint8Array>()
  const runs: string[][] = []
  const listeners = new Set<(event: never) => void>()
  const transcoder = {
    writeFile: async (name: string, content: Uint8Array) => files.set(name, content),
    readFile: async (name: string) => files.get(name),
    deleteFile: async (name: string) => files.delete(name),
    on: (_: string, listener: (event: never) => void) => listeners.add(listener),
    off: (_: string, listener: (event: never) => void) => listeners.delete(listener),
    exec: async (parameters: string[]) => {
      runs.push(parameters)
      for (const listener of listeners) listener({ progress: 0.5 } as never)
      files.set(parameters.at(-1) ?? '', Uint8Array.of(7))
      return code
    },
  } as unknown as Transcoder
  return { files, runs, listeners, load: () => Promise.resolve(transcoder) }
}

it('filters the sound of a film in a file of its own kind, and leaves nothing behind', async () => {
  const { files, runs, listeners, load } = newTranscoder()
  const told: DenoiseProgress[] = []
  const clean = await denoise(new Blob(['film'], { type: 'video/webm' }), 'basic', (one) => told.push(one), load)
  expect([clean.type, clean.size, files.size, listeners.size]).toEqual(['video/webm', 1, 0, 0])
  expect(runs[0]?.join(' ')).toMatch(
    /^-i denoise_in_(\w{6})\.webm -af highpass=f=80,lowpass=f=10000 -c:v copy -y denoise_out_\1\.webm$/,
  )
  const ratios = told.map(({ ratio }) => ratio)
  expect(ratios).toEqual([0, 0.1, 0.3, 0.6, 0.95])
  expect((await denoise(new Blob(['film']), 'enhanced', undefined, load)).type).toBe('video/mp4')
})

it('says that it failed, and leaves nothing behind then, either', async () => {
  const { files, load } = newTranscoder(1)
  await expect(denoise(new Blob(['film']), 'basic', undefined, load)).rejects.toThrow()
  expect(files.size).toBe(0)
})

it('loads once for all, and anew after a failure', async () => {
  let count = 0
  const load = loadOnce(() => (++count === 1 ? Promise.reject(new Error('offline')) : Promise.resolve(count)))
  await expect(Promise.all([load(), load()])).rejects.toThrow('offline')
  expect(await Promise.all([load(), load()])).toEqual([2, 2])
})

it.each([
  ['silence_start: 1.5\nsilence_end: 3.25 | silence_duration: 1.75', [[1.5, 3.25, 1.75]]],
  ['silence_start: -0.01\nsilence_end: 2', [[0, 2, 2]]],
  ['silence_start: 0\nsilence_end: 2', [[0, 2, 2]]],
  ['silence_start: 1\nsilence_start: 2\nsilence_end: 4', [[2, 4, 2]]],
  ['silence_end: 4\nsilence_start: 5', []],
])('reads silences out of %j', (log, expected) => {
  expect(readSilences(log).map(({ start, end, duration }) => [start, end, duration])).toEqual(expected)
})
