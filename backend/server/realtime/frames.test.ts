import { expect, it } from 'vitest'
import { readFrame } from './frames'

it('reads a long text, and refuses to read a hundred thousand empty lists', () => {
  const frame = (payload: unknown) => Buffer.from(JSON.stringify(['1', '2', 'realtime:kiln', 'broadcast', payload]))
  expect(readFrame(frame('['.repeat(40_000)), false)).toMatchObject({ topic: 'realtime:kiln', event: 'broadcast' })
  expect(() => readFrame(frame(Array.from({ length: 100_000 }, () => [])), false)).toThrow('too many parts')
})
