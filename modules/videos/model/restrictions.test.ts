/*
 * Checks how a template's restrictions are looked up, switched off as a whole and recognised as
 * limiting, and then which edits of a small film they hold back. The first two tests and the last
 * share one set of rules, so a change to those rules touches all three. The last runs real
 * commands on a film built by filmWith and compares the English name of what is denied.
 */
import { expect, it } from 'vitest'
import { clipOfMedia, textClip } from './addCommands'
import { changeClip } from './clipCommands'
import { emptyFilm, newTrack, type VideoProject } from './film'
import { heldBack } from '~/packages/core/templates/rules/filmParts'
import { replaceMedia } from './mediaCommands'
import {
  effectivePermission,
  hasTemplateRestrictions,
  offered,
  setAllPermissions,
  type VideoTemplateRestrictions,
} from '~/packages/core/templates/rules/filmRules'

/**
 * Colour is forbidden for texts but free for the one clip called free, and trimming is forbidden
 * for videos. What is left out, such as font, matters too: the tests expect it to be allowed.
 */
const rules: VideoTemplateRestrictions = {
  defaults: { usage: { share: 'allowed' }, text: { color: false, content: true }, video: { trim: false } },
  clipOverrides: [{ clipId: 'free', overrides: { color: true } }],
}

it('asks the clip first, then its kind, and allows what nobody named', () => {
  const color = (id: string) => effectivePermission(rules, { id, type: 'text' }, 'color')
  expect([color('free'), color('other')]).toEqual([true, false])
  // The clip has overrides, but neither they nor the defaults for text name the font.
  expect(effectivePermission(rules, { id: 'free', type: 'text' }, 'font')).toBe(true)
})

it('forbids everything that is named, and leaves single clips as they are', () => {
  const none = setAllPermissions(rules, false)
  const { usage, text, shape } = none.defaults
  // Usage is filled up with all four entries though only share was named. Kinds of clips are
  // treated otherwise: text keeps just its two named properties, and shape stays undefined.
  expect(usage).toEqual({ download: 'disabled', share: 'disabled', distribute: 'disabled', duplicate: 'disabled' })
  expect([text, shape]).toEqual([{ color: false, content: false }, undefined])
  expect(none.clipOverrides).toBe(rules.clipOverrides)
})

// Each row holds a title, the restrictions and whether they limit anything. Naming a setting isn't
// enough: everything offered, or an empty list of qualities, still counts as no limit.
it.each([
  ['nothing', undefined, false],
  ['a forbidden property', { defaults: { text: { color: false } }, clipOverrides: [] }, true],
  ['a needed approval', { defaults: { usage: { download: 'restricted' } }, clipOverrides: [] }, true],
  ['a list of everything', { defaults: { usage: { ...offered } }, clipOverrides: [] }, false],
  ['an empty list', { defaults: { usage: { allowedQualities: [] } }, clipOverrides: [] }, false],
  ['a shorter list', { defaults: { usage: { allowedQualities: ['good'] } }, clipOverrides: [] }, true],
  ['one locked clip', { defaults: {}, clipOverrides: [{ clipId: 'a', overrides: { trim: false } }] }, true],
] as const)('knows whether %s limits anything', (_, given, expected) => {
  expect(hasTemplateRestrictions(given as VideoTemplateRestrictions | undefined)).toBe(expected)
})

/**
 * Two waiting slots stand end to end, a from 0 to 5000 and b from 5000 to 10000. The text is
 * called held, not free, so the defaults for text apply to it.
 */
function filmWith(): VideoProject {
  const film = { ...emptyFilm('f', 'Film'), tracks: [newTrack([], 'video', 'Films'), newTrack([], 'text', 'Text')] }
  const [films, texts] = film.tracks
  const shot = { ...clipOfMedia({ storageKey: 'old', type: 'video', name: 'Old', duration: 9000 }), isSlot: true }
  if (films) films.clips = ['a', 'b'].map((id, at) => ({ ...shot, id, startTime: at * 5000, duration: 5000 }))
  if (texts) texts.clips = [{ ...textClip('Hello', 'Text'), id: 'held' }]
  return film
}

it('names what a template keeps, and lets words and films change', () => {
  const film = filmWith()
  // Commands return only the parts of the film they changed, so these are laid over the whole film
  // before comparing.
  const after = (change: { film: Partial<VideoProject> } | null) => ({ ...film, ...change?.film })
  const label = { key: '', english: '' }
  const denied = (change: { film: Partial<VideoProject> } | null) => heldBack(rules, film, after(change))?.english
  expect(denied(changeClip(film, 'held', { text: 'Goodbye' }, label))).toBeUndefined()
  expect(denied(changeClip(film, 'held', { color: '#ff0000' }, label))).toBe('Color')
  expect(denied(changeClip(film, 'a', { trimStart: 300 }, label))).toBe('Trim')
  // This drops the text track with its clip, which passes as the rules name neither removal nor
  // tracks.
  expect(denied({ film: { tracks: film.tracks.slice(0, 1) } })).toBeUndefined()
  const media = [1, 2].map((n) => ({
    storageKey: `own ${n}`,
    type: 'video' as const,
    name: `${n}`,
    duration: n * 2500,
  }))
  const replaced = replaceMedia(film, 'a', media)
  // Replacing sets both trims anew, and this must not count as the trimming that the rules forbid
  // for videos. The first file gives 2500 / 5000 = 0.5 as its rate, the second 5000 / 5000 = 1.
  expect(denied(replaced)).toBeUndefined()
  // Each keeps its place. The one that is too short is slowed down to fill it.
  expect(replaced?.film.tracks?.[0]?.clips).toMatchObject([
    { id: 'a', storageKey: 'own 1', startTime: 0, duration: 5000, playbackRate: 0.5 },
    { id: 'b', storageKey: 'own 2', startTime: 5000, duration: 5000, playbackRate: 1 },
  ])
})
