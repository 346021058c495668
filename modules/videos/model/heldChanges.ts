/*
 * Compares a film before and after a change and gives the name of the first thing in it that the
 * template's restrictions forbid. Clips come first: their changed fields are turned into
 * permissions, less those that merely follow from another change, and each is asked for that clip.
 * Only when no clip objects are the tracks, slides, colours, resolution and added clips checked
 * against the project's defaults. Nothing is altered here; the caller gets a text or undefined.
 */
import { clipsOf, type VideoClip, type VideoProject, type VideoTrack } from './film'
import {
  effectivePermission,
  nameOfProperty,
  type RestrictedProperty,
  type RestrictionGroup,
  type VideoTemplateRestrictions,
} from './restrictions'
import type { Text } from '~/packages/core/text'

type Field = keyof VideoClip

/** Which permission stands for a field of a clip; those that are in no list are free. */
const fields: [RestrictedProperty, Field[]][] = [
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

/**
 * Objects are compared by their JSON, so a copy with equal content is no change, and a key set to
 * undefined equals a missing one. The order of keys does count.
 */
const isSame = (one: unknown, other: unknown) => one === other || JSON.stringify(one) === JSON.stringify(other)

function changesOf(before: VideoClip, after: VideoClip): RestrictedProperty[] {
  const changed = fields.flatMap(([property, names]) =>
    names.some((name) => !isSame(before[name], after[name])) ? [property] : [],
  )
  // The box of a text follows its words, and cutting a film makes it shorter.
  const follows = new Set<RestrictedProperty>()
  if (changed.includes('content') && after.autoSize) follows.add('transform')
  // Cutting 300 ms off the end of a 5000 ms clip changes trimEnd and duration to 4700; with the
  // start unmoved only trim is asked. If the start moves too, timing is asked as well.
  if (changed.includes('trim') && before.startTime === after.startTime) follows.add('timing')
  if (changed.includes('playbackRate')) follows.add('timing')
  // Another file comes with its own trims. These lines read the full list of changes, so a trim
  // that is excused here still excuses timing above.
  if (changed.includes('replaceMedia')) follows.add('trim')
  return changed.filter((property) => !follows.has(property))
}

const trackFields: [RestrictedProperty, (keyof VideoTrack)[]][] = [
  ['muteTrack', ['muted', 'volume']],
  ['hideTrack', ['visible']],
  ['reorderTrack', ['order']],
]

function projectChanges(before: VideoProject, after: VideoProject, isAdded: boolean): RestrictedProperty[] {
  const found: RestrictedProperty[] = []
  const tracks = new Map(after.tracks.map((track) => [track.id, track]))
  const known = new Set(before.tracks.map(({ id }) => id))
  // A clip may bring its own track, and the last one takes it along.
  const isMade = after.tracks.some(({ id, clips }) => !known.has(id) && (clips.length === 0 || !isAdded))
  // Only a track that was already empty counts as deleted here. The clips of a fuller one are
  // missed by heldBack, which asks for their removal instead.
  const isGone = before.tracks.some(({ id, clips }) => !tracks.has(id) && clips.length === 0)
  if (isMade || isGone || before.slides?.length !== after.slides?.length) found.push('addDeleteTrack')
  for (const [property, names] of trackFields) {
    const isChanged = before.tracks.some((track) => {
      const now = tracks.get(track.id)
      return now && names.some((name) => track[name] !== now[name])
    })
    if (isChanged) found.push(property)
  }
  const slideColors = ({ slides = [] }: VideoProject) => slides.map(({ id, backgroundColor }) => [id, backgroundColor])
  // With another number of slides the lists differ anyway, and that was already counted as
  // addDeleteTrack.
  const isRecolored = before.slides?.length === after.slides?.length && !isSame(slideColors(before), slideColors(after))
  if (before.backgroundColor !== after.backgroundColor || isRecolored) found.push('backgroundColor')
  if (!isSame(before.resolution, after.resolution) || before.frameRate !== after.frameRate) found.push('resolution')
  if (isAdded) found.push('addClips')
  return found
}

/** What of a change the template doesn't allow; nothing where all of it may be done. */
export function heldBack(
  restrictions: VideoTemplateRestrictions,
  before: VideoProject,
  after: VideoProject,
): Text | undefined {
  const clips = new Map(clipsOf(after).map((clip) => [clip.id, clip]))
  const former = clipsOf(before)
  const isResized = !isSame(before.resolution, after.resolution)
  for (const clip of former) {
    const now = clips.get(clip.id)
    // The same object means an untouched clip, so edits have to copy a clip and never write into
    // it.
    if (now === clip) continue
    const changed: RestrictedProperty[] = now ? changesOf(clip, now) : ['remove']
    // Whoever may resize the film has its clips moved along.
    const asked = isResized ? changed.filter((property) => property !== 'transform') : changed
    // The clip as it was before the change is asked, so the change has no say in which rules apply
    // to it.
    const denied = asked.find((property) => !effectivePermission(restrictions, clip, property))
    if (denied) return nameOfProperty(clip.type as RestrictionGroup, denied)
  }
  const known = new Set(former.map(({ id }) => id))
  const isAdded = [...clips.keys()].some((id) => !known.has(id))
  // Only an explicit false forbids; a property that the project's defaults don't name is allowed.
  const denied = projectChanges(before, after, isAdded).find(
    (property) => restrictions.defaults.project?.[property] === false,
  )
  return denied && nameOfProperty('project', denied)
}
