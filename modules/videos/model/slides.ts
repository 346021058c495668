/*
 * Turns an ordered list of slides into clip times and builds the changes that edit this list. A
 * slide stores only its duration, so its start is summed up from the slides before it whenever it
 * is needed. The commands below change the slide list, and copySlide the tracks too, but they do
 * not move clips. Clips take on the times of their slides only when laidOutSlides runs over the
 * resulting film.
 */
import { ruledLike } from '~/packages/core/templates/rules/filmRules'
import { text } from '~/packages/core/text'
import type { FilmChange } from './clipCommands'
import { clipsOf, newTrack, type VideoClip, type VideoProject, type VideoTrack, wholePicture } from './film'
import { soundOf, withCopiedSound } from './links'

/** A page of a film that is told in slides. What is on it are clips that last as long as it does. */
export type FilmSlide = { id: string; name: string; duration: number; backgroundColor: string }

export const usualDuration = 5000
const white = '#ffffff'

/**
 * The start follows from the order and the durations, so it holds only for the list it was
 * computed from.
 */
export type PlacedSlide = FilmSlide & { start: number }

export function placedSlides({ slides = [] }: Pick<VideoProject, 'slides'>): PlacedSlide[] {
  let start = 0
  return slides.map((slide) => {
    const placed = { ...slide, start }
    // Added after the slide is placed, so that each begins where the one before ends: durations of
    // 5000, 3000 and 5000 give starts of 0, 5000 and 8000.
    start += slide.duration
    return placed
  })
}

export const slideAt = (film: Pick<VideoProject, 'slides'>, time: number): PlacedSlide | undefined => {
  const slides = placedSlides(film)
  // The end is exclusive, so a time on a border belongs to the later slide. A time outside all
  // slides gives the last one, and only an empty list gives undefined.
  return slides.find(({ start, duration }) => time >= start && time < start + duration) ?? slides.at(-1)
}

/** The slide itself, which stays the same object while others change. */
export const slideIn = (slides: FilmSlide[], time: number): FilmSlide | undefined => {
  // slideAt returns a fresh copy with a start, so the way back to the stored object goes through
  // the id.
  const id = slideAt({ slides }, time)?.id
  return slides.find((slide) => slide.id === id)
}

/**
 * Derived from the slide's id, so a rebuilt background keeps its id. slidesProjectOf writes out
 * the same string to recognise backgrounds, so both must change together.
 */
const backgroundId = ({ id }: FilmSlide) => `${id} background`

const backgroundOf = (slide: PlacedSlide, trackId: string): VideoClip => ({
  id: backgroundId(slide),
  trackId,
  type: 'shape',
  name: slide.name,
  slideId: slide.id,
  startTime: slide.start,
  duration: slide.duration,
  trimStart: 0,
  trimEnd: 0,
  opacity: 100,
  locked: true,
  shapeType: 'rectangle',
  color: slide.backgroundColor,
  transform: wholePicture,
})

const backgrounds = 'backgrounds'

/** Brings all that is on slides to the time of its slide, and takes away what lost its one. Sound keeps its own time. */
export function laidOutSlides(film: VideoProject): VideoTrack[] {
  // Needs a film with slides: with an empty list no clip finds a slide, and only audio and an
  // empty background row would remain.
  const slides = placedSlides(film)
  const byId = new Map(slides.map((slide) => [slide.id, slide]))
  const ground = slides.map((slide) => backgroundOf(slide, backgrounds))
  // The old background row is dropped and built anew, so repeated runs do not pile up rows and
  // changed colours, names and times are taken over.
  const rest = film.tracks.filter(({ id }) => id !== backgrounds)
  const placed = rest.map((track) => {
    if (track.type === 'audio') return track
    const clips = track.clips.flatMap((clip) => {
      // A clip with a slideId follows its slide wherever that moves. One without is adopted by the
      // slide at its start time. An id that no slide has any more gives undefined, and the clip is
      // dropped below.
      const slide = clip.slideId ? byId.get(clip.slideId) : slideAt(film, clip.startTime)
      return slide ? [{ ...clip, slideId: slide.id, startTime: slide.start, duration: slide.duration }] : []
    })
    return { ...track, clips }
  })
  // The order of -1 puts the row beneath tracks numbered from 0 upwards.
  const row = { ...newTrack([], 'video', backgrounds), id: backgrounds, order: -1, clips: ground }
  return [row, ...placed.filter(({ type, clips }) => type === 'audio' || clips.length > 0)]
}

const newSlide = (number: number, nameOf: (number: number) => string): FilmSlide => ({
  id: crypto.randomUUID(),
  name: nameOf(number),
  duration: usualDuration,
  backgroundColor: white,
})

/** Adds an empty slide after another one; the first turns an empty film into slides. */
export function addSlide(film: VideoProject, nameOf: (number: number) => string, afterId?: string): FilmChange {
  const slides = film.slides ?? []
  // A missing or unknown afterId gives -1, which appends the slide. After the second of three, at
  // is 1 and the new slide goes in at place 2.
  const at = slides.findIndex(({ id }) => id === afterId)
  const next = slides.toSpliced(at < 0 ? slides.length : at + 1, 0, newSlide(slides.length + 1, nameOf))
  return { label: text('videos:step.addSlide', 'Add slide'), film: { slides: next }, chosen: null }
}

export function moveSlide(film: VideoProject, id: string, to: number): FilmChange | null {
  const slides = film.slides ?? []
  const slide = slides.find((one) => one.id === id)
  if (!slide || slides.indexOf(slide) === to) return null
  // The slide is taken out first, so "to" is its place in the finished list: moving A to 2 in A,
  // B, C leaves B, C and then gives B, C, A.
  const rest = slides.filter((one) => one !== slide)
  return { label: text('videos:step.moveSlide', 'Move slide'), film: { slides: rest.toSpliced(to, 0, slide) } }
}

export function changeSlide(film: VideoProject, id: string, changes: Partial<FilmSlide>): FilmChange {
  // Other slides keep their objects. An id among the changes would cut the slide off from its
  // clips, which refer to it by slideId.
  const slides = film.slides?.map((slide) => (slide.id === id ? { ...slide, ...changes } : slide))
  return { label: text('videos:step.slide', 'Change slide'), film: { slides } }
}

/** The last one stays. */
export function removeSlide(film: VideoProject, id: string): FilmChange | null {
  const slides = film.slides?.filter((slide) => slide.id !== id) ?? []
  // Clips of the removed slide are still in the tracks here; laidOutSlides drops them because
  // their slideId no longer leads anywhere.
  if (slides.length === 0) return null
  return { label: text('videos:step.removeSlide', 'Delete slide'), film: { slides }, chosen: null }
}

export function copySlide(film: VideoProject, id: string): FilmChange | null {
  const slides = film.slides ?? []
  const slide = slides.find((one) => one.id === id)
  if (!slide) return null
  const copy = { ...slide, id: crypto.randomUUID() }
  const links = new Map<VideoClip, string>()
  const copied = film.tracks.map((track) => {
    // The background is left out because laidOutSlides makes one for the new slide.
    const copies = track.clips.filter((clip) => clip.slideId === id && clip.id !== backgroundId(slide))
    const clips = copies.map((clip) => {
      // A clip with sound gets a new link, shared with the copy of that sound made below. Without
      // sound the old linkId is overwritten too, so the copy is not tied to the original's
      // partner.
      const linkId = soundOf(film.tracks, clip) && crypto.randomUUID()
      if (linkId) links.set(clip, linkId)
      return { ...clip, id: crypto.randomUUID(), ...ruledLike(clip), linkId, slideId: copy.id }
    })
    return clips.length > 0 ? { ...track, clips: [...track.clips, ...clips] } : track
  })
  // Each step works on the tracks that the last one returned, so that no copied sound is lost.
  const tracks = [...links].reduce((now, [clip, linkId]) => withCopiedSound(now, clip, linkId), copied)
  const next = slides.toSpliced(slides.indexOf(slide) + 1, 0, copy)
  return { label: text('videos:step.copySlide', 'Duplicate slide'), film: { slides: next, tracks }, chosen: null }
}

/**
 * Sorts a copy of the tracks from the lowest order up. The background clip is among the results,
 * so callers who want only the elements must filter it out.
 */
export const clipsOnSlide = (film: Pick<VideoProject, 'tracks'>, id: string): VideoClip[] =>
  clipsOf({ tracks: film.tracks.toSorted((first, second) => first.order - second.order) }).filter(
    ({ slideId, type }) => slideId === id && type !== 'audio',
  )
