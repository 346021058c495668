// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import {
  estimatePhraseTimings,
  groupWordsIntoCaptions,
  splitCaptionPhrases,
  splitLongCaptions,
  splitWideCaptions,
} from '~/shared/recording/sound/captions'
import { timeScript } from '~/shared/recording/sound/timeScript'
import { diffCaptionEdits, validateCaptionRows } from './captionRows'
import { caretToSegment, parseScriptSegments, setCaretOffset } from './script'

/**
 * Speaks one word per second, each 0.8 s long. Word times are in seconds, while captions are in
 * milliseconds.
 */
const said = (...texts: string[]) => texts.map((text, index) => ({ text, start: index, end: index + 0.8 }))

it('groups words by what they say', () => {
  // The fourth word starts at 3 and ends at 3.8, hence 3800. The comma and the short gaps of 0.2 s
  // don't part the caption.
  expect(groupWordsIntoCaptions(said('Hello,', 'there', 'my', 'friend.'))).toEqual([
    { text: 'Hello, there my friend.', startMs: 0, endMs: 3800 },
  ])
  const ten = groupWordsIntoCaptions(said(...Array.from({ length: 10 }, (_, index) => `w${index}`)))
  // Ten words without punctuation break after the eighth.
  expect(ten.map(({ text }) => text.split(' ').length)).toEqual([8, 2])
  // A word without times still gets a caption, from 0 and 2000 ms long.
  expect(groupWordsIntoCaptions([{ text: 'Hi' }])).toEqual([{ text: 'Hi', startMs: 0, endMs: 2000 }])
})

it('splits what is too long for the eye', () => {
  const long = { text: 'a b c d e f g h i j', startMs: 0, endMs: 9000 }
  // Ten words in 9000 ms are 900 ms each. At most four fit into 4000, so the parts have 4, 4 and 2
  // words.
  expect(splitLongCaptions([long], 4000).map(({ startMs, endMs }) => endMs - startMs)).toEqual([3600, 3600, 1800])
  const wide = splitWideCaptions([
    { text: 'The colour was there all along, it only needed the heat.', startMs: 0, endMs: 4000 },
  ])
  // The sentence has 56 characters, more than the 42 allowed for one caption, so it takes two. The
  // last must still end where the whole did.
  expect(wide).toHaveLength(2)
  expect(wide.every(({ text }) => text.length <= 42)).toBe(true)
  expect(wide.at(-1)?.endMs).toBe(4000)
})

it('times a script by how long it takes to say it', () => {
  expect(splitCaptionPhrases('one  two three', 7)).toEqual(['one  two three'])
  const timed = estimatePhraseTimings(['Hi.', 'Considerably longer words'], 4000)
  // Two phrases of equal weight would meet at 2000. The short one has to end sooner, and the next
  // begins exactly there.
  expect(timed[0]!.endMs).toBeLessThan(2000)
  expect(timed[1]).toMatchObject({ startMs: timed[0]!.endMs, endMs: 4000 })
})

it('parts a script that is written without blanks', () => {
  const value = '今日は新しいお店の話をします。春から駅前でお茶と手作りのお菓子を出しますので、ぜひ来てください。'
  const captions = timeScript([{ type: 'text', value }], 12_000)
  // Joining without a separator must give back the very text, so no character is lost, doubled or
  // added at the cuts.
  expect(captions.map(({ text }) => text).join('')).toBe(value)
  expect(captions.length).toBeGreaterThan(3)
  expect(captions.every(({ text, startMs, endMs }) => text.length <= 21 && endMs - startMs > 300)).toBe(true)
})

it('reads pauses out of a script, and is silent there', () => {
  const editor = document.createElement('div')
  editor.innerHTML = 'Hello<span data-break-seconds="2"></span><span data-break-seconds="x"></span>world'
  // The selection only takes ranges inside the document, so the caret test below needs the editor
  // attached.
  document.body.append(editor)
  const segments = parseScriptSegments(editor)
  expect(segments).toEqual([
    { type: 'text', value: 'Hello' },
    { type: 'break', seconds: 2 },
    { type: 'break', seconds: 1 },
    { type: 'text', value: 'world' },
  ])
  // Offsets count characters of text and skip the pauses. "Hello" takes five, so the sixth lies
  // one character into "world", which is segment 3.
  setCaretOffset(editor, 6)
  expect(caretToSegment(editor, segments)).toEqual({ segmentIndex: 3, charOffset: 1 })
  const [hello, world] = timeScript(segments, 9000)
  // The pauses of 2 and 1 seconds follow each other and add up to 3000 ms of silence. The last
  // words still end with the film.
  expect(world!.startMs - hello!.endMs).toBe(3000)
  expect(world!.endMs).toBe(9000)
})

it('finds what is wrong at the right row, and keeps what did not change', () => {
  const row = (startTime: number, endTime: number, clipId = `${startTime}`) => ({
    clipId,
    text: 'a',
    startTime,
    endTime,
  })
  // In time order the rows are those at index 1, 2 and 0. The row at 900 overlaps the first. The
  // one at 1500 is first marked as overlapping too, then its own problem takes over, in the same
  // place in the map.
  const { errors } = validateCaptionRows([row(1500, 1400), row(0, 1000), row(900, 2000)])
  expect([...errors].map(([index, { english }]) => [index, english])).toEqual([
    [2, 'Overlaps with previous caption'],
    [0, 'End time must be after start time'],
  ])
  const before = [row(1000, 2000, 'x')]
  expect(diffCaptionEdits(before, [row(1000, 2500, 'x')])).toEqual([{ clipId: 'x', startTime: 1000, duration: 1500 }])
  // An edit of the text alone must leave the times out of the change.
  expect(diffCaptionEdits(before, [{ ...before[0]!, text: 'b' }])).toEqual([{ clipId: 'x', text: 'b' }])
})
