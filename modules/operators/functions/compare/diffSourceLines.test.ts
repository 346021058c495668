/*
 * Checks the order of the pieces, their line numbers and the memory used.
 */
import { expect, it } from 'vitest'
import { diffSourceLines } from './diffSourceLines'

/**
 * An added piece has no left side, so its text comes from the right.
 */
const write = (older: string, newer: string) =>
  diffSourceLines(older, newer)
    .map(({ op, left, right }) => ({ equal: '=', removed: '-', added: '+' })[op] + (left ?? right).text)
    .join(' ')

// An empty text still splits into one empty line, hence the bare "-" before "+x".
it.each([
  ['a\nb', 'a\nb', '=a =b'],
  ['a\nb', 'a\nc', '=a -b +c'],
  ['', 'x', '- +x'],
  ['a\nb\nc', 'b\nc\nd', '-a =b =c +d'],
  // Of several ways the one that removes first, also where both texts end alike.
  ['x\na\nx', 'x\nx', '=x -a =x'],
  ['a\nb', 'b\na', '-a =b +a'],
])('compares %j with %j', (older, newer, told) => {
  expect(write(older, newer)).toBe(told)
})

it('counts lines on both sides', () => {
  expect(diffSourceLines('a\nb\nc', 'b\nc')[2]).toEqual({
    op: 'equal',
    left: { n: 3, text: 'c' },
    right: { n: 2, text: 'c' },
  })
})

// A full table of 5,000 by 5,000 cells with 4 bytes each would take 100,000,000 bytes and miss the
// limit.
it('compares 5,000 lines of which none stays, in little memory', () => {
  const file = (name: string) => Array.from({ length: 5000 }, (_, line) => `${name} ${line}`).join('\n')
  const before = process.memoryUsage().arrayBuffers
  expect(diffSourceLines(file('a'), file('b'))).toHaveLength(10_000)
  expect(process.memoryUsage().arrayBuffers - before).toBeLessThan(100_000_000)
})
