import type { Text } from '~/packages/core/text'
import {
  effectivePermission,
  nameOfProperty,
  type RestrictedProperty,
  type RestrictionGroup,
  type VideoTemplateRestrictions,
} from './filmRules'
import { isObject } from '~/packages/db/isObject'
import { listIn } from './replacementSource'
import { saysSame } from './saysSame'
import { type RuledKind, withheld } from './withheld'

type Fields = { [field: string]: unknown }
export type RuledClip = Fields & { id: string; type: string; ruledAs?: string }
type RuledTrack = Fields & { id: string; clips: RuledClip[] }
type RuledSlide = Fields & { id: string; backgroundColor?: string }

/** A film as it is open, or as it lies in its file. */
export type RuledFilm = {
  tracks: RuledTrack[]
  slides?: RuledSlide[]
  backgroundColor?: unknown
  resolution?: unknown
  frameRate?: unknown
}

/** Which permission stands for a field of a clip; those that are in no list are free. */
const fields: [RestrictedProperty, string[]][] = [
  ['transform', ['transform', 'wordWrap', 'fitMode', 'focalPoint', 'shapeType', 'opacity']],
  ['volume', ['volume', 'muted', 'pan', 'autoDuck']],
  ['filters', ['filters']],
  ['trim', ['trimStart', 'trimEnd']],
  ['timing', ['startTime', 'duration']],
  ['fadeInOut', ['fadeIn', 'fadeOut']],
  ['playbackRate', ['playbackRate']],
  ['effects', ['effects', 'chromaKey']],
  ['animation', ['animation', 'transitions', 'keyframeTracks']],
  ['content', ['text', 'placeholder']],
  ['font', ['fontFamily', 'fontSize', 'fontWeight', 'fontStyle', 'textAlign', 'hasShadow']],
  ['color', ['color', 'backgroundColor']],
  ['replaceMedia', ['storageKey', 'src', 'mediaType', 'isFrame']],
]

/** What a clip says of which nothing is stored. */
const usual: Fields = { trimStart: 0, trimEnd: 0, fadeIn: 0, fadeOut: 0, pan: 0, muted: false, playbackRate: 1 }

function changesOf(before: RuledClip, after: RuledClip): RestrictedProperty[] {
  // What is on a slide is seen as long as that is, wherever it stands among the others.
  const isOnSlide = !!before.slideId && before.slideId === after.slideId
  const isOther = (name: string) =>
    !(isOnSlide && name === 'startTime') && !saysSame(before[name] ?? usual[name], after[name] ?? usual[name])
  const changed = fields.flatMap(([property, names]) => (names.some(isOther) ? [property] : []))
  // The box of a text follows its words, and cutting a film makes it shorter.
  const follows = new Set<RestrictedProperty>()
  const isInPlace = isOnSlide || before.startTime === after.startTime
  if (changed.includes('content') && after.autoSize) follows.add('transform')
  if (changed.includes('trim') && isInPlace) follows.add('timing')
  if (changed.includes('playbackRate')) follows.add('timing')
  if (changed.includes('replaceMedia')) {
    follows.add('trim')
    // A film that is too short for its place is slowed down to fill it.
    if (isInPlace && Number(after.duration) <= Number(before.duration)) follows.add('playbackRate').add('timing')
  }
  // Music ends with the pictures above it.
  if (before.endsWithPictures && after.endsWithPictures && isInPlace) follows.add('timing').add('trim')
  return changed.filter((property) => !follows.has(property))
}

const trackFields: [RestrictedProperty, string[]][] = [
  ['muteTrack', ['muted', 'volume']],
  ['hideTrack', ['visible']],
  ['reorderTrack', ['order']],
]

/** What older films don't say yet is filled in when they are opened. */
const differs = (one: unknown, other: unknown) => (one ?? undefined) !== undefined && !saysSame(one, other)

function projectChanges(before: RuledFilm, after: RuledFilm, isAdded: boolean): RestrictedProperty[] {
  const found: RestrictedProperty[] = []
  const tracks = new Map(after.tracks.map((track) => [track.id, track]))
  const known = new Set(before.tracks.map(({ id }) => id))
  // A clip may bring its own track, and the last one takes it along.
  const isMade = after.tracks.some(({ id, clips }) => !known.has(id) && (clips.length === 0 || !isAdded))
  const isGone = before.tracks.some(({ id, clips }) => !tracks.has(id) && clips.length === 0)
  if (isMade || isGone || before.slides?.length !== after.slides?.length) found.push('addDeleteTrack')
  for (const [property, names] of trackFields) {
    const isChanged = before.tracks.some((track) => {
      const now = tracks.get(track.id)
      return now && names.some((name) => differs(track[name], now[name]))
    })
    if (isChanged) found.push(property)
  }
  const slideColors = ({ slides = [] }: RuledFilm) => slides.map(({ id, backgroundColor }) => [id, backgroundColor])
  const isRecolored =
    before.slides?.length === after.slides?.length && !saysSame(slideColors(before), slideColors(after))
  if (differs(before.backgroundColor, after.backgroundColor) || isRecolored) found.push('backgroundColor')
  if (differs(before.resolution, after.resolution) || differs(before.frameRate, after.frameRate))
    found.push('resolution')
  if (isAdded) found.push('addClips')
  return found
}

type Part = { film: RuledFilm; clip?: RuledClip }

/** The grounds of slides are drawn as clips while a film is open, and what is said of slides holds for them. */
const clipsOf = ({ tracks }: RuledFilm) => tracks.flatMap(({ id, clips }) => (id === 'backgrounds' ? [] : clips))

const partsOf = (film: RuledFilm) =>
  new Map<string, Part>([
    ['film', { film }],
    ...clipsOf(film).map((clip): [string, Part] => [`clip ${clip.id}`, { film, clip }]),
  ])

const idsOf = (film: RuledFilm) => clipsOf(film).map(({ id }) => id)

const nameOf = ({ type, text, name }: RuledClip) => {
  const words = type === 'text' ? text : name
  return typeof words === 'string' && words ? words.slice(0, 40) : undefined
}

/** How the rules of its template speak of a film. */
export const filmKind = (restrictions: VideoTemplateRestrictions): RuledKind<RuledFilm, Part> => ({
  partsOf,
  refuse(before, after) {
    if (!before) return undefined
    const { film, clip } = before
    if (!clip) {
      if (!after || film === after.film) return undefined
      const known = new Set(idsOf(film))
      const isAdded = idsOf(after.film).some((id) => !known.has(id))
      const { project } = restrictions.defaults
      const denied = projectChanges(film, after.film, isAdded).find((property) => project?.[property] === false)
      return denied && { words: nameOfProperty('project', denied) }
    }
    const now = after?.clip
    if (now === clip) return undefined
    const changed: RestrictedProperty[] = now ? changesOf(clip, now) : ['remove']
    // Whoever may resize the film has its clips moved along.
    const isResized = after && !saysSame(film.resolution, after.film.resolution)
    const denied = changed.find(
      (property) => !(isResized && property === 'transform') && !effectivePermission(restrictions, clip, property),
    )
    const isFreed = now && now.ruledAs !== clip.ruledAs
    const refused = denied ?? (isFreed ? 'content' : undefined)
    return refused && { words: nameOfProperty(clip.type as RestrictionGroup, refused), name: nameOf(clip) }
  },
})

/** What of a change the template doesn't allow; nothing where all of it may be done. */
export const heldBack = (
  restrictions: VideoTemplateRestrictions,
  before: RuledFilm,
  after: RuledFilm,
): Text | undefined => withheld(before, after, filmKind(restrictions))[0]?.words

const whole = { x: 0, y: 0, width: 100, height: 100, rotation: 0, scaleX: 1, scaleY: 1 }

/** Its place stands beside what it shows, and its time is that of the slide. */
function clipOnSlide({ id: slideId, duration }: RuledSlide, { content, id, type, ...element }: Fields): RuledClip {
  const said = isObject(content) ? content : {}
  const { x, y, width, height, rotation, opacity, keyframeTracks } = element
  const transform = { ...whole, ...(isObject(said.transform) ? said.transform : {}), x, y, width, height, rotation }
  return { ...said, transform, opacity, keyframeTracks, slideId, duration, id: String(id), type: String(type) }
}

/** A film as it lies in its file: one in slides keeps its pictures and texts on them. */
export function storedFilm(content: unknown): RuledFilm {
  const film = isObject(content) ? content : {}
  const slides = film.slides === undefined || film.slides === null ? undefined : (listIn(film.slides) as RuledSlide[])
  const tracks = [...listIn(film.tracks), ...listIn(film.audioTracks)] as RuledTrack[]
  const onSlides = (slides ?? []).map((slide): RuledTrack => {
    return { id: slide.id, clips: listIn(slide.elements).map((element) => clipOnSlide(slide, element)) }
  })
  const { backgroundColor, resolution, frameRate } = film
  return {
    tracks: [...tracks, ...onSlides].map((track) => ({ ...track, clips: listIn(track.clips) as RuledClip[] })),
    slides,
    backgroundColor,
    resolution,
    frameRate,
  }
}
