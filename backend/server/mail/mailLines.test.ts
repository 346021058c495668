import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { mailLines } from './mailLines'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const from = (remoteAddress: string, id: string) => ({ remoteAddress, id })

it('leaves room for other machines, and ends lines on which no mail comes to its end', () => {
  const ended: string[] = []
  const lines = mailLines((id) => ended.push(id))
  const opened = Array.from({ length: 10 }, (_, place) => lines.open(from('203.0.113.7', `slow ${place}`)))
  expect(opened.filter(Boolean)).toHaveLength(5)
  expect(lines.open(from('198.51.100.4', 'other'))).toBe(true)
  // One that was refused closes, too.
  lines.close(from('203.0.113.7', 'slow 9'))
  expect(lines.open(from('203.0.113.7', 'slow 10'))).toBe(false)

  vi.advanceTimersByTime(6 * 60_000)
  lines.goOn(from('198.51.100.4', 'other'))
  vi.advanceTimersByTime(6 * 60_000)
  expect(ended).toEqual(['slow 0', 'slow 1', 'slow 2', 'slow 3', 'slow 4'])
  lines.close(from('203.0.113.7', 'slow 0'))
  expect(lines.open(from('203.0.113.7', 'next'))).toBe(true)
})

it('lets others write while a company writes to many by the same mail server', () => {
  const lines = mailLines(() => {}, true)
  const opened = Array.from({ length: 8 }, (_, place) => from('10.0.0.2', `line ${place}`))
  expect(opened.every((line) => lines.open(line))).toBe(true)
  expect(opened.slice(0, 6).map((line) => lines.begin(line, 'news@Many.example'))).toEqual([
    ...Array.from({ length: 5 }, () => true),
    false,
  ])
  expect(lines.begin(opened[6]!, 'kari@few.example')).toBe(true)
  lines.goOn(opened[0]!)
  expect(lines.begin(opened[7]!, 'more@many.example')).toBe(true)
})
