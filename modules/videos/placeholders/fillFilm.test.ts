/*
 * Runs one film of six clips through `fillFilm` and `emptyPlaces`, covering places with a value,
 * with an empty value and with no entry at all. The film is filled both with and without `rest`,
 * since that decides whether a missing value stays visible as a tag or disappears.
 */
import { expect, it } from 'vitest'
import { addOver, shapeClip, textClip } from '~/modules/videos/model/addCommands'
import { clipsOf, emptyFilm, type VideoClip } from '~/modules/videos/model/film'
import { emptyPlaces, fillFilm } from './fillFilm'

const names = { video: 'Films', audio: 'Sound', text: 'Text' }
const filmWith = (...clips: VideoClip[]) =>
  clips.reduce((film, clip) => ({ ...film, ...addOver(film, clip, 0, names).film }), emptyFilm('f', 'Kiln'))
/**
 * `phone` has an entry without a value, while `oven` and `portrait` have none. All three count as
 * empty, but only `phone` has a name to be shown by.
 */
const places = {
  first_name: { name: 'First name', text: 'Freya' },
  phone: { name: 'Phone', text: '' },
  logo: { name: 'Logo', picture: { address: '/logo.svg' } },
  glaze: { name: 'Glaze', text: '#33483f' },
  opening: { name: 'Opening', picture: { address: '/kiln.mp4' } },
}

it('shows the values of named places, and names those that have none', () => {
  const frame = (tag: string, kind = 'image'): VideoClip => ({
    ...shapeClip('rectangle', tag, '#999999', { width: 1920, height: 1080 }),
    placeholder: { kind, tag },
  })
  const film = filmWith(
    textClip('Call {{ first_name }}: {{phone}} {{oven}}', 'Text'),
    { ...textClip('Somebody', 'Text'), placeholder: { kind: 'text', tag: 'first_name' } },
    frame('logo'),
    frame('portrait'),
    frame('glaze', 'color'),
    frame('opening', 'video'),
  )
  const wordsOf = (rest?: string) => clipsOf(fillFilm(film, places, rest)).flatMap(({ text }) => text ?? [])
  expect(wordsOf()).toEqual(['Call Freya: {{phone}} {{oven}}', 'Freya'])
  // Both missing tags become empty, and the blanks left after the colon are trimmed away.
  expect(wordsOf('')).toEqual(['Call Freya:', 'Freya'])
  // Skips the two texts. The second clip here is `portrait`, hidden because it has no picture and
  // `rest` is given.
  expect(clipsOf(fillFilm(film, places, '')).slice(2)).toMatchObject([
    { type: 'image', src: '/logo.svg' },
    { opacity: 0 },
    { type: 'shape', color: '#33483f', opacity: 100 },
    { type: 'video', src: '/kiln.mp4' },
  ])
  expect(emptyPlaces(film, places)).toEqual(['Phone', 'oven', 'portrait'])
  const plain = filmWith(textClip('Plain', 'Text'))
  // The very same object, not an equal copy, comes back when no clip has a place.
  expect(fillFilm(plain, places)).toBe(plain)
})
