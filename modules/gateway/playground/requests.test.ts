/*
 * Pins down how typed rows, pasted JSON lines and single fields become request data. Blank input
 * is skipped before numbering, so IDs and line numbers count only what remains: the third row
 * becomes 'req-2'.
 */
import { expect, it } from 'vitest'
import { embeddingInput, requestsOfLines, requestsOfRows, wholeNumber } from './requests'

it('makes requests of the rows that ask something', () => {
  const row = (prompt: string, system = '') => ({ id: prompt, prompt, system })
  expect(requestsOfRows([row(' Hi '), row('  '), row('Bye', 'Be brief')])).toEqual([
    { custom_id: 'req-1', messages: [{ role: 'user', content: 'Hi' }] },
    {
      custom_id: 'req-2',
      messages: [
        { role: 'system', content: 'Be brief' },
        { role: 'user', content: 'Bye' },
      ],
    },
  ])
})

it('takes lines with all their fields, and names the first wrong one', () => {
  const line = { custom_id: 'a', messages: [], temperature: 1 }
  expect(requestsOfLines(`\n${JSON.stringify(line)}\n`)).toEqual([line])
  expect(() => requestsOfLines('\n{"messages":[]}')).toThrow('Line 1: must have custom_id and messages')
  expect(() => requestsOfLines(`${JSON.stringify(line)}\n{nonsense`)).toThrow(/^Line 2: /)
})

it('reads texts and numbers as they are meant', () => {
  expect([embeddingInput(' a\n\n b ', true), embeddingInput(' a\nb ', false)]).toEqual([['a', 'b'], 'a\nb'])
  // `map` also passes an index, which is harmless as `wholeNumber` takes one parameter; `parseInt`
  // given directly would read it as a radix. A typed 0 stays 0.
  expect(['256', '0', 'abc', ''].map(wholeNumber)).toEqual([256, 0, undefined, undefined])
})
