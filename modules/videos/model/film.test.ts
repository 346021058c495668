/*
 * Runs edits on small films and compares the outcome, mostly as one line of names and times in
 * milliseconds. `after` lays a change over a film. Where sounds, slides or music have to follow, a
 * test has its own `run`, which also passes the tracks through followLinks, laidOutSlides or
 * followPictures, as the app's commands don't do that by themselves. Such tests carry one film
 * from step to step, so their lines depend on the order they stand in.
 */
import { expect, it } from 'vitest'
import { removeCaptions, setCaptions } from '~/modules/videos/captions/captionCommands'
import { addClips, addOver, clipOfMedia, textClip } from './addCommands'
import {
  changeClip,
  type FilmChange,
  changeSpeed,
  changeTrack,
  moveClip,
  removeClip,
  splitClip,
  trimClip,
} from './clipCommands'
import { clipsOf, emptyFilm, type FilmMedia, inRowOrder, lengthOf, type VideoProject } from './film'
import { followPictures } from './followPictures'
import { followLinks } from './links'
import { copyClip, splitSound, unlink } from './mediaCommands'
import { addSlide, changeSlide, copySlide, laidOutSlides, moveSlide, removeSlide } from './slides'
import { filmOfSlides, slidesProjectOf } from './storedSlides'
import { catchEdges, catchPoints } from './snapping'
import { formatMinutesSeconds, formatTimecode } from './timecode'
import { moveTrack, touchesLocked } from './trackCommands'

const names = { video: 'Films', audio: 'Sound', text: 'Text' }
/**
 * The storage key is the name as well, so a clip can be found again by the name given here.
 */
const media = (name: string, duration: number) => ({ storageKey: name, name, type: 'video' as const, duration })

/** Clips of 4, 2 and 3 seconds in a row. */
function threeClips(): VideoProject {
  const film = emptyFilm('film', 'Kiln')
  const clips = [media('a', 4000), media('b', 2000), media('c', 3000)].map(clipOfMedia)
  return { ...film, ...addClips(film, clips, { names }).film }
}
/**
 * A refused command gives null and leaves the film's contents as they were, so it shows up only in
 * the expected times.
 */
const after = (film: VideoProject, change: FilmChange | null): VideoProject => ({ ...film, ...change?.film })
/**
 * Sorting is stable: clips that start together stay in the order of clipsOf, which lines such as
 * 'song 0-7000, a 0-4000' rest on.
 */
const shown = (film: VideoProject) =>
  clipsOf(film)
    .toSorted((first, second) => first.startTime - second.startTime)
    .map(({ name, startTime, duration }) => `${name} ${startTime}-${startTime + duration}`)
    .join(', ')
/**
 * Both halves of a split clip have the same name; this finds the first in the order of clipsOf.
 */
const idOf = (film: VideoProject, name: string) => clipsOf(film).find((clip) => clip.name === name)?.id ?? ''
const moved = (film: VideoProject, name: string, at: number, isOver = false) =>
  after(film, moveClip(film, idOf(film, name), { at, isOver, trackName: 'Films 2' }))

it('lines clips up, and keeps them apart however one is moved', () => {
  const film = threeClips()
  // Middles decide the order. Dropped at 4000, c comes after a (middle 2000) but before b (middle
  // 5000), which is pushed to 7000. Dropped at 8500, a passes both; they move up by its 4000, the
  // place becomes 4500, and the end of c at 5000 holds it there. At 4500 b keeps its rank, so no
  // gap closes and only c gives way.
  expect(shown(film)).toBe('a 0-4000, b 4000-6000, c 6000-9000')
  // Between two others
  expect(shown(moved(film, 'c', 4000))).toBe('a 0-4000, c 4000-7000, b 7000-9000')
  // Past all of them: the gap closes
  expect(shown(moved(film, 'a', 8500))).toBe('b 0-2000, c 2000-5000, a 5000-9000')
  // A little on: the later ones make room
  expect(shown(moved(film, 'b', 4500))).toBe('a 0-4000, b 4500-6500, c 6500-9500')
  // On a track of its own c may overlap a. The old track still holds a and b, which makes two.
  const over = moved(film, 'c', 1000, true)
  expect(over.tracks).toHaveLength(2)
  expect(shown(over)).toBe('a 0-4000, c 1000-4000, b 4000-6000')
})

it('closes the gap that a clip leaves, unless the person wants it or it is a title', () => {
  const film = threeClips()
  expect(shown(after(film, removeClip(film, idOf(film, 'b'))))).toBe('a 0-4000, c 4000-7000')
  expect(shown(after(film, removeClip(film, idOf(film, 'b'), true)))).toBe('a 0-4000, c 6000-9000')
  // A change brings the whole list of tracks, so laid over this film it replaces the three clips,
  // and only titles are left to be shown.
  const titles = after(film, addClips(emptyFilm('t', 't'), [textClip('1', 'one'), textClip('2', 'two')], { names }))
  expect(shown(after(titles, removeClip(titles, idOf(titles, 'one'))))).toBe('two 5000-10000')
})

it('splits a clip so that both parts show what the whole did', () => {
  const film = threeClips()
  const a = idOf(film, 'a')
  // Rate, trim and keyframes are set by hand, so that film time and source time differ and a
  // mix-up of the two would show.
  const clips = film.tracks[0]!.clips.map((clip) =>
    clip.id === a
      ? {
          ...clip,
          playbackRate: 2,
          trimStart: 500,
          keyframeTracks: {
            x: [
              { time: 0, value: 0 },
              { time: 4000, value: 100 },
            ],
          },
        }
      : clip,
  )
  const cut = after(film, splitClip({ ...film, tracks: [{ ...film.tracks[0]!, clips }] }, a, 1000))
  const [first, second] = clipsOf(cut)
  // The cut at 1000 leaves 3000 ms, which are 6000 of the source at rate 2. The second part starts
  // at 500 + 1000 × 2 = 2500.
  expect(first).toMatchObject({ duration: 1000, trimStart: 500, trimEnd: 6000 })
  expect(second).toMatchObject({ startTime: 1000, duration: 3000, trimStart: 2500, trimEnd: 0 })
  // A quarter of the way from 0 to 100. The second part has to begin with the same value, or the
  // picture would jump at the cut.
  expect(first?.keyframeTracks?.x?.at(-1)).toMatchObject({ time: 1000, value: 25 })
  expect(second?.keyframeTracks?.x).toMatchObject([
    { time: 0, value: 25 },
    { time: 3000, value: 100 },
  ])
  // A cut at the very end would leave a second part of no length.
  expect(splitClip(film, a, 4000)).toBeNull()
})

it('trims by an edge within the source, and keeps neighbours together', () => {
  const film = threeClips()
  const trimmed = (name: string, edge: 'start' | 'end', to: number, of = film) =>
    after(of, trimClip(of, idOf(of, name), edge, to))
  // c touched b, so it moves up by the same 1000 ms. That second stays in trimEnd, which is what
  // the next step pulls out again.
  const shorter = trimmed('b', 'end', 5000)
  expect(shown(shorter)).toBe('a 0-4000, b 4000-5000, c 5000-8000')
  // Its source ends after two seconds.
  expect(shown(trimmed('b', 'end', 9000, shorter))).toBe(shown(film))
  // The same times as when the end was pulled, but from the other side: b keeps its start because
  // it touches a, and the second is taken from the beginning of its source.
  const later = trimmed('b', 'start', 5000)
  expect(shown(later)).toBe('a 0-4000, b 4000-5000, c 5000-8000')
  expect(clipsOf(later)[1]).toMatchObject({ trimStart: 1000 })
  // Twice as fast, a needs 2000 ms, and both clips behind it come 2000 sooner.
  expect(shown(after(film, changeSpeed(film, idOf(film, 'a'), 2)))).toBe('a 0-2000, b 2000-4000, c 4000-7000')
})

it('catches the nearest edge within reach', () => {
  const film = threeClips()
  // The edges of c are left out, as it is the clip being moved. What remains in play here is the
  // end of b at 6000 and the given time, 7500.
  const points = catchPoints(film, 7500, idOf(film, 'c'))
  expect(catchEdges([6100, 9100], points, 200)).toEqual({ by: -100, at: 6000 })
  expect(catchEdges([7400], points, 200)).toEqual({ by: 100, at: 7500 })
  // The nearest edges, 4000 and 6000, are both 1000 away, well beyond the reach of 200.
  expect(catchEdges([5000], points, 200)).toEqual({ by: 0 })
})

// Frames are rounded down: half a second at 25 frames is 12.5 and reads 12, and 999 ms at 30
// frames is 29.97 and reads 29. Without frames, an hour of zero is left out.
it.each([
  [3725500, 25, true, '01:02:05:12'],
  [65000, 30, false, '01:05'],
  [999, 30, true, '00:00:29'],
])('writes %i ms at %i frames as %s %s', (ms, fps, withFrames, written) => {
  expect(formatTimecode(ms, fps, withFrames)).toBe(written)
  expect(formatMinutesSeconds(65000)).toBe('1:05')
})

it('keeps the sound that was split off with its film until they are parted', () => {
  let film = threeClips()
  const run = (change: FilmChange | null) => {
    const next = after(film, change)
    // followLinks gets the tracks from before and after the step. `film` still holds the old ones
    // while the right side is worked out.
    film = { ...next, tracks: followLinks(film.tracks, next.tracks) }
  }
  const sounds = () => shown({ ...film, tracks: film.tracks.filter(({ type }) => type === 'audio') })
  run(splitSound(film, idOf(film, 'b'), names))
  expect(sounds()).toBe('b (Sound) 4000-6000')
  // The move itself changes only b; its sound gets to 0 through the followLinks in `run`.
  run(moveClip(film, idOf(film, 'b'), { at: 0, trackName: '' }))
  expect(sounds()).toBe('b (Sound) 0-2000')
  run(splitClip(film, idOf(film, 'b'), 500))
  expect(sounds()).toBe('b (Sound) 0-500, b (Sound) 500-2000')
  // Parting has to come before the removal: the last line expects both sounds to be there still
  // after b is deleted.
  run(unlink(film, idOf(film, 'b')))
  run(removeClip(film, idOf(film, 'b')))
  expect(sounds()).toBe('b (Sound) 0-500, b (Sound) 500-2000')
})

it('copies a film with the sound that was split off it, alone and on its slide', () => {
  const soundsOf = (of: VideoProject) => shown({ ...of, tracks: of.tracks.filter(({ type }) => type === 'audio') })
  const clips = threeClips()
  const split = after(clips, splitSound(clips, idOf(clips, 'b'), names))
  const copied = after(split, copyClip(split, idOf(split, 'b')))
  // There is no `run` for this half, so followLinks is called by hand with the tracks from before
  // the copy.
  expect(soundsOf({ ...copied, tracks: followLinks(split.tracks, copied.tracks) })).toBe(
    'b (Sound) 4000-6000, b (Sound) 6000-8000',
  )

  let film = emptyFilm('s', 'Talk')
  const run = (change: FilmChange | null) => {
    const next = after(film, change)
    // Slides are laid out first, as the sounds can only follow films that are in their final
    // place.
    film = { ...next, tracks: followLinks(film.tracks, laidOutSlides(next)) }
  }
  run(addSlide(film, String))
  run(addOver(film, clipOfMedia(media('a', 4000)), 0, names))
  run(splitSound(film, idOf(film, 'a'), names))
  run(copySlide(film, film.slides?.[0]?.id ?? ''))
  // The source lasts 4000, yet the sound is expected to fill 5000, up to where the copied slide
  // begins.
  expect(soundsOf(film)).toBe('a (Sound) 0-5000, a (Sound) 5000-10000')
})

it('tells a film in slides: what is on one goes along with it, and comes back from the store', () => {
  let film = emptyFilm('s', 'Talk')
  const run = (change: FilmChange | null) => {
    const next = after(film, change)
    film = { ...next, tracks: laidOutSlides(next) }
  }
  const nameOf = (number: number) => `Slide ${number}`
  for (let count = 0; count < 3; count++) run(addSlide(film, nameOf))
  // At 5000 the second slide begins, so the title belongs to that one.
  run(addOver(film, textClip('Glaze', 'title'), 5000, names))
  const texts = (of: VideoProject) => clipsOf(of).filter(({ type }) => type === 'text')
  expect(texts(film)).toMatchObject([{ startTime: 5000, duration: 5000 }])
  // Moved to the end, the slide with the title would begin at 10000. Shortening the first from
  // 5000 to 2000 brings it to 7000.
  run(moveSlide(film, film.slides?.[1]?.id ?? '', 2))
  run(changeSlide(film, film.slides?.[0]?.id ?? '', { duration: 2000 }))
  expect(texts(film)).toMatchObject([{ startTime: 7000 }])
  // The trip through JSON leaves only what a store could keep: fields that are undefined are gone
  // when the slides are read back.
  const stored = JSON.parse(JSON.stringify(slidesProjectOf(film)))
  expect(stored.slides[2].elements).toMatchObject([{ type: 'text', x: 10, content: { text: 'Glaze' } }])
  expect(texts(filmOfSlides(stored))).toMatchObject([{ startTime: 7000, text: 'Glaze', transform: { x: 10 } }])
  // The slide with the title is the last by now, and the title has to go with it.
  run(removeSlide(film, film.slides?.[2]?.id ?? ''))
  expect(texts(film)).toEqual([])
})

it('ends music with the pictures, however these change, until somebody pulls its end', () => {
  let film = emptyFilm('m', 'Song')
  const song = { storageKey: 'song', name: 'song', type: 'audio' as const, duration: 20_000 }
  const run = (change: FilmChange | null) => {
    const next = after(film, change)
    // Runs after each step, as the length of the music depends on pictures that any step may
    // change.
    film = { ...next, tracks: followPictures(next) }
  }
  // `now` shows in the bell, which lands at 2000; the song and the first film still start at 0.
  const add = (...files: FilmMedia[]) => run(addClips(film, files.map(clipOfMedia), { names, media: files, now: 2000 }))
  add(song)
  // With no pictures to end with, the song keeps its full length.
  expect(lengthOf(film)).toBe(20_000)
  add(media('a', 4000), media('b', 3000))
  expect(shown(film)).toBe('song 0-7000, a 0-4000, b 4000-7000')
  run(removeClip(film, idOf(film, 'b')))
  expect(lengthOf(film)).toBe(4000)
  // Captions that were made for the longer film hold neither music nor new captions up.
  run(setCaptions(film, [{ text: 'Glaze', startMs: 0, endMs: 7000 }], 'Captions'))
  expect(shown(film)).toBe('song 0-4000, a 0-4000, Captions 0-7000')
  run(removeCaptions(film))
  // Another sound has no room behind it, and lies beside it.
  add({ ...song, storageKey: 'bell', name: 'bell', duration: 1000 })
  expect(shown(film)).toBe('song 0-4000, a 0-4000, bell 2000-3000')
  // trimClip clears endsWithPictures when an end is pulled, so halving a to 2000 in the next step
  // leaves the song at 9000.
  run(trimClip(film, idOf(film, 'song'), 'end', 9000))
  run(changeSpeed(film, idOf(film, 'a'), 2))
  expect(shown(film)).toBe('song 0-9000, a 0-2000, bell 2000-3000')
})

it('moves tracks past each other, and keeps what is locked', () => {
  const texts = [textClip('1', 'one'), textClip('2', 'two'), textClip('3', 'three')]
  // Each title is put over the ones before at time 0, and so gets a track of its own.
  let film = texts.reduce((now, clip) => after(now, addOver(now, clip, 0, names)), emptyFilm('t', 't'))
  const rows = () => inRowOrder(film.tracks).map(({ clips }) => clips[0]?.name)
  // As films from elsewhere have them
  film = { ...film, tracks: film.tracks.map((track) => ({ ...track, order: 0 })) }
  expect(rows()).toEqual(['one', 'two', 'three'])
  // Rows change while the array of tracks keeps its order: index 2 is still 'three' below, and
  // index 0 is still 'one'.
  film = after(film, moveTrack(film, film.tracks[0]?.id ?? '', 1))
  expect(rows()).toEqual(['two', 'one', 'three'])
  film = after(film, moveTrack(film, film.tracks[2]?.id ?? '', -1))
  expect(rows()).toEqual(['two', 'three', 'one'])
  // 'one' is in the last row by now and has nowhere further to go.
  expect(moveTrack(film, film.tracks[0]?.id ?? '', 1)).toBeNull()

  const [first, ...others] = film.tracks
  const held = { ...film, tracks: [{ ...first!, locked: true }, ...others] }
  // The command itself still gives a change for a locked track; touchesLocked finds out by
  // comparing the film before and after.
  const isRefused = (change: FilmChange | null) => touchesLocked(held, after(held, change))
  const label = { key: '', english: '' }
  expect(isRefused(changeClip(held, idOf(held, 'one'), { text: 'New' }, label))).toBe(true)
  expect(isRefused(changeClip(held, idOf(held, 'two'), { text: 'New' }, label))).toBe(false)
  // Taking the lock off has to stay possible, or a locked track could not be opened again.
  expect(isRefused(changeTrack(held, first!.id, { locked: false }, label))).toBe(false)
})
