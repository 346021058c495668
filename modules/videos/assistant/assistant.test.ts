/*
 * Exercises the assistant's steps on small hand-made films, with literal strings and objects in
 * place of a model's reply. Data goes the way it goes in the app: a reply becomes an object,
 * `checkedActions` tests it against a film, and `applyAssistantActions` takes the checked actions
 * together with the media found. The prompts and the picking of words for the film are tested on
 * their own. The shared `film` holds one text clip with a fixed id, while the slide test builds
 * its own film under the same name.
 */
import { expect, it } from 'vitest'
import { clipsOf, emptyFilm, newTrack } from '~/modules/videos/model/film'
import { laidOutSlides } from '~/modules/videos/model/slides'
import { textClip } from '~/modules/videos/model/addCommands'
import { applyAssistantActions } from './applyAssistantActions'
import { checkedActions, sanitizeClipUpdates } from './assistantActions'
import { buildAssistantMessages } from './assistantMessages'
import { buildChatSystemPrompt, wordsForFilm } from './chatPrompt'
import { parseAssistantReply } from './parseAssistantReply'

// The second case needs both steps: the fence is cut away first, then the comma before the brace
// makes the first `JSON.parse` fail and is mended. In the third only the printed quotes stand in
// the way.
it.each([
  ['plain', '{"actions": []}'],
  ['fenced, with a comma too many', 'Sure!\n```json\n{"actions": [],}\n```\nDone'],
  ['with quotes of print', '{“actions”: []}'],
])('reads an answer that is %s', (_, reply) => {
  expect(parseAssistantReply(reply)).toEqual({ actions: [] })
})

it('gives up on what no mending helps', () => {
  // Without an opening brace it fails before any parsing. The second reply has one, but its end is
  // cut off: mending appends `}}` and then `]`, which still does not nest properly, so the second
  // parse throws as well.
  expect(() => parseAssistantReply('I cannot')).toThrow('AI response did not contain a JSON object')
  expect(() => parseAssistantReply('{"actions": [{"action": "add_text"')).toThrow('AI response was not valid JSON: ')
})

it('keeps changes of clips within their limits', () => {
  // Numbers out of range are pulled to the nearest limit, while a field that does not belong to
  // the kind, such as text on a video, is left out.
  expect(sanitizeClipUpdates({ volume: 150, playbackRate: 10, text: 'no' }, 'video')).toEqual({
    volume: 100,
    playbackRate: 4,
  })
  // Nothing usable in an object gives an empty object; null is kept for input that is no object at
  // all, as in the last check.
  expect(sanitizeClipUpdates({ volume: 5 }, 'image')).toEqual({})
  // The leading space is trimmed before the cut, so 600 letters come out as exactly 500.
  expect(sanitizeClipUpdates({ text: ` ${'a'.repeat(600)}` }, 'text')?.text).toHaveLength(500)
  expect(sanitizeClipUpdates('louder', 'video')).toBeNull()
})

const text = newTrack([], 'text', 'Text')
/**
 * The id is set by hand so that actions can name the clip.
 */
const film = {
  ...emptyFilm('f', 'Film'),
  tracks: [{ ...text, clips: [{ ...textClip('Hello', 'Text'), id: 'title' }] }],
}

it('takes an answer as a whole or not at all', () => {
  const words = { action: 'add_text', text: 'Welcome', startTimeMs: 6000, durationMs: 2000 }
  const change = { action: 'update_clip', clipId: 'title', changes: { color: '#000000' } }
  const actions = checkedActions({ actions: [words, change] }, film)
  const names = { text: 'Text', video: 'Films', audio: 'Sound' }
  // The media list is empty because neither action searches stock. The last argument supplies the
  // font that the new words are expected to have.
  const next = applyAssistantActions(film, actions, [], names, { fontFamily: 'Halden Sans' })
  expect(next.film.tracks?.[0]?.clips).toMatchObject([
    { id: 'title', color: '#000000' },
    { text: 'Welcome', startTime: 6000, duration: 2000, fontSize: 72, fontFamily: 'Halden Sans' },
  ])
  // Each wrong action follows a good one, so the throw shows that the good one is not kept either.
  for (const wrong of [
    { ...change, clipId: 'gone' },
    { ...words, startTimeMs: -5 },
    { ...words, trackId: 'gone' },
    { action: 'explode' },
  ])
    expect(() => checkedActions({ actions: [words, wrong] }, film)).toThrow('The answer names')
})

it('lays what it finds over what is on a slide', () => {
  const slides = [{ id: 'one', name: 'Page 1', duration: 5000, backgroundColor: '#ffffff' }]
  const empty = { ...emptyFilm('film', 'Talk'), slides }
  const film = { ...empty, tracks: laidOutSlides(empty) }
  // The start of 1000 ms falls within the only slide, which lasts from 0 to 5000 ms; that is why
  // the picture is expected to carry the id `one`.
  const actions = checkedActions({ actions: [{ action: 'add_stock_image', query: 'mug', startTimeMs: 1000 }] }, film)
  const mug = { storageKey: 'mug.jpg', type: 'image' as const, name: 'Mug' }
  const next = applyAssistantActions(film, actions, [mug], { text: 'Text', video: 'Films', audio: 'Sound' })
  // The slides are laid out again from the changed film, so this checks what is shown and not just
  // what was stored.
  const shown = clipsOf({ tracks: laidOutSlides({ ...film, ...next.film }) })
  expect(shown).toContainEqual(expect.objectContaining({ storageKey: 'mug.jpg', slideId: 'one' }))
})

it('tells the assistant of the film, and what the person would rather get', () => {
  const state = { projectName: 'Fair', totalDurationMs: 0, tracks: [], outputTypeBias: 'music' as const }
  // The system message comes first and is skipped here.
  const [, asked] = buildAssistantMessages('Make it loud', state)
  expect(asked?.content).toBe(`Current project state:
Project: Fair
Total duration: 0ms
Tracks: (empty project — no tracks yet)

The user has selected the "Music" output type: strongly prefer add_music actions for content requests.

Request: Make it loud`)
})

it('finds the words that belong onto the film', () => {
  expect(wordsForFilm('How about this one?\n\n“Clay, fire, coffee”')).toBe('Clay, fire, coffee')
  expect(wordsForFilm('**Fresh from the kiln** would work')).toBe('Fresh from the kiln')
  // 125,400 ms are rounded to 125 seconds, which makes 2 minutes and 5 seconds.
  const summary = { mode: 'timeline' as const, projectName: 'P', trackCount: 1, clipCount: 1, totalDuration: 125_400 }
  expect(buildChatSystemPrompt(summary, { videoStyle: 'calm', aspectRatio: '1:1' })).toContain('**Duration:** 2m 5s')
})
