import { ruledLike } from '~/packages/core/templates/rules/filmRules'
import { text } from '~/packages/core/text'
import { addOver, clipOfMedia, shapePlace, type TrackNames } from './addCommands'
import { dropped } from './arranging'
import { changeClip, type FilmChange, trackOf } from './clipCommands'
import {
  clipsOf,
  endOf,
  type FilmMedia,
  findClip,
  inTimeOrder,
  newTrack,
  type VideoClip,
  type VideoProject,
  wholePicture,
} from './film'
import { soundOf, withCopiedSound } from './links'

/** The sound of a film as a clip of its own, which goes with it until they are parted. */
export function splitSound(film: VideoProject, id: string, names: TrackNames): FilmChange | null {
  const clip = findClip(film, id)
  if (!clip || clip.muted || !clip.storageKey) return null
  const linkId = clip.linkId ?? crypto.randomUUID()
  const label = text('videos:step.splitSound', 'Split off the sound')
  const silent = changeClip(film, id, { muted: true, linkId }, label)
  const { name, storageKey, startTime, duration, trimStart, trimEnd, playbackRate, volume, fadeIn, fadeOut } = clip
  const sound = {
    id: crypto.randomUUID(),
    ...ruledLike(clip),
    trackId: '',
    type: 'audio' as const,
    name: `${name} (${names.audio})`,
    opacity: 100,
    locked: false,
    linkId,
    storageKey,
    startTime,
    duration,
    trimStart,
    trimEnd,
    playbackRate,
    volume,
    fadeIn,
    fadeOut,
    originalDuration: clip.originalDuration,
  }
  return { ...addOver({ ...film, ...silent?.film }, sound, startTime, names), label, chosen: id }
}

/** From now on film and sound go their own ways. */
export function unlink(film: VideoProject, id: string): FilmChange | null {
  const linkId = findClip(film, id)?.linkId
  if (!linkId) return null
  const tracks = film.tracks.map((track) => ({
    ...track,
    clips: track.clips.map((clip) => (clip.linkId === linkId ? { ...clip, linkId: undefined } : clip)),
  }))
  return { label: text('videos:step.unlink', 'Unlink'), film: { tracks } }
}

/** The same again, right after it, with the sound that was split off. */
export function copyClip(film: VideoProject, id: string): FilmChange | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  if (!clip || !track) return null
  const linkId = soundOf(film.tracks, clip) && crypto.randomUUID()
  const copy = { ...clip, id: crypto.randomUUID(), ...ruledLike(clip), linkId }
  const clips = dropped(track.clips, copy, endOf(clip), track.type)
  const tracks = film.tracks.map((one) => (one === track ? { ...track, clips } : one))
  return {
    label: text('videos:step.duplicate', 'Duplicate clip'),
    film: { tracks: withCopiedSound(tracks, clip, linkId) },
    chosen: copy.id,
  }
}

/** Shows a film or a picture within the outline of a shape; in a rectangle it is what it was before. */
export function putIntoShape(film: VideoProject, id: string, shapeType: string): FilmChange | null {
  const clip = findClip(film, id)
  const media = clip?.isFrame ? clip.mediaType : clip?.type
  if (!clip || (media !== 'video' && media !== 'image')) return null
  const label = text('videos:step.shape', 'Put into a shape')
  if (shapeType === 'rectangle')
    return changeClip(film, id, { type: media, isFrame: undefined, mediaType: undefined, shapeType: undefined }, label)
  const { width, height } = clip.transform ?? wholePicture
  // Spread over the whole picture a star would hardly be one.
  const transform =
    width === 100 && height === 100 ? { ...wholePicture, ...shapePlace(film.resolution, 0.8) } : clip.transform
  return changeClip(film, id, { type: 'shape', isFrame: true, mediaType: media, shapeType, transform }, label)
}

/** Fills a shape with a file. */
export function fillShape(film: VideoProject, id: string, media: FilmMedia): FilmChange | null {
  if (media.type === 'audio') return null
  const { storageKey, type: mediaType, duration } = media
  const spare = Math.max(0, (duration ?? 0) - (findClip(film, id)?.duration ?? 0))
  const filled = { isFrame: true, mediaType, storageKey, trimStart: 0, trimEnd: spare, originalDuration: duration }
  const change = changeClip(film, id, filled, text('videos:step.shape', 'Put into a shape'))
  const isKnown = film.media?.some((one) => one.storageKey === storageKey)
  return change && { ...change, film: { ...change.film, ...(!isKnown && { media: [...(film.media ?? []), media] }) } }
}

/** Puts a film or a picture behind a clip, for as long as that is seen. */
export function putBehind(film: VideoProject, id: string, media: FilmMedia, names: TrackNames): FilmChange | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  if (!clip || !track) return null
  const behind = clipOfMedia(media)
  const { startTime } = clip
  const duration = media.type === 'video' ? Math.min(clip.duration, behind.duration) : clip.duration
  const row = newTrack(film.tracks, 'video', names.video)
  const trimEnd = Math.max(0, behind.duration - duration)
  const placed = { ...behind, trackId: row.id, startTime, duration, trimEnd, fitMode: 'cover' as const, muted: true }
  // It takes the height of the clip; all from there on move up.
  const tracks = film.tracks.map((one) => (one.order >= track.order ? { ...one, order: one.order + 1 } : one))
  return {
    label: text('videos:step.background', 'Background'),
    film: { tracks: [...tracks, { ...row, order: track.order, clips: [placed] }] },
    chosen: id,
  }
}

/**
 * Shows other files in the place of clips, for as long as those are seen: the first in this one, the others in those that still
 * wait for one. A film that is too short for its place is slowed down.
 */
export function replaceMedia(film: VideoProject, id: string, files: FilmMedia[]): FilmChange | null {
  const first = findClip(film, id)
  if (!first) return null
  const waiting = inTimeOrder(clipsOf(film)).filter((clip) => clip.isSlot && clip.startTime >= first.startTime)
  const places = [first, ...waiting.filter((clip) => clip !== first)]
  const given = new Map(places.flatMap((clip, index) => (files[index] ? [[clip.id, files[index]] as const] : [])))
  const tracks = film.tracks.map((track) => ({
    ...track,
    clips: track.clips.map((clip) => {
      const media = given.get(clip.id)
      return media ? withMedia(clip, media) : clip
    }),
  }))
  const known = new Set(film.media?.map(({ storageKey }) => storageKey))
  const fresh = files.filter(({ storageKey }) => !known.has(storageKey))
  const label = text('videos:step.replace', 'Replace media')
  return { label, film: { tracks, media: [...(film.media ?? []), ...fresh] }, chosen: id }
}

function withMedia(clip: VideoClip, { storageKey, type, name, duration }: FilmMedia): VideoClip {
  const seen = clip.duration
  const whole = duration ?? seen
  const playbackRate = type === 'image' ? 1 : Math.min(1, Math.max(0.25, whole / seen))
  const shown = type === 'image' ? seen : Math.min(seen, Math.round(whole / playbackRate))
  const kind = clip.isFrame ? { mediaType: type as 'video' | 'image' } : { type }
  const times = { duration: shown, trimStart: 0, trimEnd: Math.max(0, whole - shown * playbackRate), playbackRate }
  const sound = type === 'image' ? {} : { originalDuration: duration }
  return { ...clip, ...kind, ...times, ...sound, name, storageKey, src: undefined, isSlot: undefined }
}
