/*
 * Checks the parts of the gateway client that work without a server: reading streams, rules for
 * files, addresses, sums of usage and the words for a token's end. The streams are made from plain
 * text by `streamOf`, which cuts them at a fixed number of bytes, so that lines and even letters
 * arrive in pieces.
 */
import { expect, it } from 'vitest'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { readChatAnswer, type TokenUsage } from './chatAnswer'
import { modelFileAccept, modelFileTypeLabels } from './fileRules'
import { readRagStream } from './ragStream'
import { soundType, withQuery } from './requests'
import { tokenExpiryLabel } from './tokenExpiry'
import { summariseUsage } from './usage'

/** The text as a stream whose pieces are cut anywhere. */
function streamOf(text: string, size: number): ReadableStream<Uint8Array> {
  const bytes = new TextEncoder().encode(text)
  // The last piece holds what is left: 20 bytes at a size of 9 give pieces of 9, 9 and 2. An empty
  // text gives no pieces, and the stream closes at the first pull.
  const pieces = Array.from({ length: Math.ceil(bytes.length / size) }, (_, at) =>
    bytes.slice(at * size, (at + 1) * size),
  )
  return new ReadableStream({
    pull(control) {
      const piece = pieces.shift()
      if (piece) control.enqueue(piece)
      else control.close()
    },
  })
}

// Each case has its title, the raw stream and what the handlers should be told, in order. An Error
// at the end means that the answer broke off.
it.each<[string, string, (string | Error)[]]>([
  ['texts by each name', 'data: {"text":"Hi"}\n\ndata: {"content":"Hå"}\ndata: {"answer":"Ho"}\n', ['Hi', 'Hå', 'Ho']],
  ['what names no text as it is', 'data: {"id":1}\ndata: hello\ndata: 5\n', ['{"id":1}', 'hello', '5']],
  ['nothing of an empty text', 'data: {"text":"","content":"x"}\n', []],
  ['nothing after the end', 'data: one\r\ndata: [DONE]\ndata: two\n', ['one']],
  ['plain lines, also an open last one', 'one\ntwo\n\nthree', ['one', 'two', 'three']],
  [
    'an answer that broke off as an error',
    'data: {"text":"a"}\ndata: {"error":{"message":"Gone"}}\n',
    ['a', new Error('Gone')],
  ],
])('reads from an answer %s', async (_, text, expected) => {
  // At size 1 each byte comes alone, which splits the two bytes of "å" and the line breaks; at
  // 1000 each of these texts comes in one piece. Both have to tell the same.
  for (const size of [1, 1000]) {
    const told: (string | Error)[] = []
    let ends = 0
    await readRagStream(streamOf(text, size), {
      onChunk: (chunk) => void told.push(chunk),
      onDone: () => {
        ends++
      },
      // Errors go into the same list as the texts, so the comparison also proves that an error
      // comes after the words before it.
      onError: (error) => void told.push(error),
    })
    expect(told).toEqual(expected)
    // A stream ends in exactly one way: onDone is called once after a full answer, and not at all
    // after an error.
    expect(ends).toBe(expected.at(-1) instanceof Error ? 0 : 1)
  }
})

it('reads words with the tokens that either style tells of', async () => {
  const read = async (text: string, style: 'completions' | 'anthropic') => {
    const told: { text?: string; usage?: TokenUsage }[] = []
    for await (const one of readChatAnswer(streamOf(text, 9), style)) told.push(one)
    // Joins the words, since they may come in several parts, and takes the tokens from the last
    // thing told, where they are most complete.
    return [told.map((one) => one.text ?? '').join(''), told.at(-1)?.usage]
  }
  const usage = { prompt_tokens: 9, completion_tokens: 4, completion_tokens_details: { reasoning_tokens: 2 } }
  // Here the usage comes in an event of its own with no choices, so it has to be told even though
  // no words come with it.
  const completions = `data: {"choices":[{"delta":{"content":"Hei"}}]}\n\ndata: ${JSON.stringify({ choices: [], usage })}\n\n`
  expect(await read(completions, 'completions')).toEqual([
    'Hei',
    { prompt_tokens: 9, completion_tokens: 4, reasoning_tokens: 2 },
  ])
  // The counts are spread over two events: the 9 is named only in the first, and the 1 is replaced
  // by the 4 of the last. The reader has to carry the 9 over.
  const begin = { type: 'message_start', message: { usage: { input_tokens: 9, output_tokens: 1 } } }
  const end = { type: 'message_delta', usage: { output_tokens: 4 } }
  const apart = `data: ${JSON.stringify(begin)}\ndata: {"delta":{"text":"Hei"}}\ndata: ${JSON.stringify(end)}\n`
  expect(await read(apart, 'anthropic')).toEqual(['Hei', { prompt_tokens: 9, completion_tokens: 4 }])
})

it('takes the files that a model reads', () => {
  // The order is that of the MIME types in the rules, not of the alphabet, whereas the labels
  // below are sorted.
  const accepted = 'image/*,.json,.pdf,.csv,.html,.md,.txt,.log,.toml,.xml,.yml,.yaml'
  expect(modelFileAccept('gemini-3.1-pro')).toBe(accepted)
  expect(modelFileTypeLabels('gpt-4.1-nano')).toEqual(['Images', 'CSV', 'HTML', 'JSON', 'MD', 'TXT', 'XML', 'YAML'])
  expect(modelFileTypeLabels('another')).toContain('PDF')
})

it('writes addresses with what is given', () => {
  // A limit of 0 is a real value and stays, while an empty text or undefined drops out. With
  // nothing left, there is no question mark either.
  expect(withQuery('/v1/usage', { limit: 0, model: '' })).toBe('/v1/usage?limit=0')
  expect(withQuery('/v1/usage', { limit: undefined })).toBe('/v1/usage')
  expect([undefined, 'wav', 'video/mp4'].map(soundType)).toEqual(['audio/mpeg', 'audio/wav', 'video/mp4'])
})

it('adds up requests', () => {
  // Every row has one failed request, so rows of 10 and 5 requests have 9 and 4 successful ones,
  // 13 together. Tokens are the sum of both kinds: 100 + 50 + 20 + 30 = 200.
  const row = (total_requests: number, total_credits: number, asked: number, answered: number) => ({
    total_requests,
    total_credits,
    total_prompt_tokens: asked,
    total_completion_tokens: answered,
    error_count: 1,
    success_count: total_requests - 1,
  })
  expect(summariseUsage([row(10, 3, 100, 50), row(5, 0, 20, 30)])).toEqual({
    totalRequests: 15,
    totalCredits: 3,
    totalTokens: 200,
    errorCount: 2,
    successCount: 13,
  })
})

const hour = 3_600_000
// The rows stand at the borders between wordings: one minute past the end is expired, 30 hours
// count as 2 days since a day begun is rounded up, and 7 days is still soon while 8 is not. At 31
// days a date is written instead.
it.each<[number | null, string, boolean, boolean]>([
  [null, 'Never', false, false],
  [-1 / 60, 'Expired', true, false],
  [1, 'Expires today', false, true],
  [30, '2d left', false, true],
  [7 * 24, '7d left', false, true],
  [8 * 24, '8d left', false, false],
  [31 * 24, 'Apr 2, 2026', false, false],
])('says of a token that ends in %s hours: %s', (hours, label, isExpired, isExpiringSoon) => {
  // Without a zone this is noon by the local clock, so one hour later is still the same day
  // wherever the test runs.
  const now = new Date('2026-03-02T12:00:00')
  const end = hours === null ? null : new Date(now.getTime() + hours * hour).toISOString()
  // Plays the part of the translate function: it ignores the key and fills the placeholders of the
  // English words.
  const english = (_: string, words: string, values = {}) => fillPlaceholders(words, values)
  expect(tokenExpiryLabel(end, now, english, 'en-US')).toEqual({ label, isExpired, isExpiringSoon })
})
