/*
 * Pins down how saved and local messages are joined, how a conversation gets its name, and what is
 * stripped from an answer.
 */
import { expect, it } from 'vitest'
import { addSaved, nameOf, plainWords, type ShownMessage } from './conversation'

const at = (id: string, second: number): ShownMessage => ({
  id,
  role: 'user',
  content: id,
  timestamp: new Date(Date.UTC(2026, 5, 1, 9, 0, second)).toISOString(),
})

it('joins what is saved with what is being written, and brings back nothing that has gone', () => {
  const messages = [at('one', 1), at('mine', 3), at('deleted elsewhere', 4)]
  const saved = [at('one', 1), at('replaced', 2), at('theirs', 5)]
  const joined = addSaved({ messages, own: new Set(['mine']), removed: ['replaced'] }, saved)
  // "deleted elsewhere" is neither saved nor in `own`, and "replaced" is saved but listed as
  // removed. The rest is ordered by time: seconds 1, 3, 5.
  expect(joined.map(({ id }) => id)).toEqual(['one', 'mine', 'theirs'])
  expect(joined[0]).toBe(messages[0])
})

it('names a conversation after its question, and tells of an answer in plain words', () => {
  expect(nameOf('  How long\ndo we fire? ')).toBe('How long do we fire?')
  // Twelve times "word " makes 60 characters with the last blank at index 59, so 59 characters
  // stay before the ellipsis.
  expect(nameOf('word '.repeat(30))).toBe(`${'word '.repeat(12).trim()}…`)
  expect(plainWords('# Firing\n\n- **Cone 6** [Blue glaze.txt]. See [it](https://a.example)')).toBe(
    'Firing Cone 6. See [it](https://a.example)',
  )
})
