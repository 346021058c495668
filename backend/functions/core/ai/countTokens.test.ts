/*
 * Checks that token counts are found in an answer read piece by piece, and that prices per million
 * tokens turn them into a cost.
 */
import { expect, it } from 'vitest'
import { costOfTokens, tokenCounter } from './countTokens'

const cases: [what: string, answer: string, input: number, output: number][] = [
  ['a whole answer', '{"choices":[],"usage":{"prompt_tokens": 1284,"completion_tokens":212}}', 1284, 212],
  [
    'a stream that begins with the one and ends with the other',
    'data: {"usage":{"input_tokens":90,"output_tokens":1}}\n\ndata: {"usage":{"output_tokens":345}}\n\n',
    90,
    345,
  ],
  ['a text that only speaks of tokens', String.raw`{"content":"{\"prompt_tokens\":5}"}`, 0, 0],
]

it.each(cases)('counts the tokens of %s, wherever it is cut', (_, answer, input, output) => {
  const bytes = new TextEncoder().encode(answer)
  // Pieces of 1 and 7 bytes cut through names and numbers; the last size reads all at once.
  for (const size of [1, 7, bytes.length]) {
    const counter = tokenCounter()
    for (let at = 0; at < bytes.length; at += size) counter.read(bytes.subarray(at, at + size))
    expect(counter.counted).toEqual({ input, output })
  }
})

it('knows what they cost where a price is set', () => {
  // At 3/15 this is 3 + 7.5 = 10.5. A single price holds for both: 1.5 × 0.2 = 0.3. `text` only
  // begins like a priced name, so it has no cost.
  const counted = { input: 1_000_000, output: 500_000 }
  const prices = 'text-large=3/15, text-small=0.2'
  expect(['text-large', 'text-small', 'text'].map((model) => costOfTokens(model, counted, prices))).toEqual([
    10.5,
    expect.closeTo(0.3),
    null,
  ])
})
