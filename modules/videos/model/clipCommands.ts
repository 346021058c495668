/*
 * Turns one edit into a FilmChange: new tracks or markers to lay over the film, which itself is
 * left as it was. Most commands look up the clip and its track by id, answer null where there is
 * nothing to do or a lock they check forbids it, let the arranging helpers order the row, and put
 * the new clips back with withTrack. Start and duration are milliseconds of the film, while
 * trimStart and trimEnd count in the source, so lengths are multiplied by playbackRate on their
 * way into a trim. Keyframe times count from the start of their clip and have to be shifted
 * whenever that start is cut. Linked sound is not fully brought in line here; the tests run
 * followLinks afterwards.
 */
import type { Keyframe } from '~/modules/videos/motion/keyframes'
import { sampleKeyframes } from '~/modules/videos/motion/keyframes'
import { ruledLike } from '~/packages/core/templates/rules/filmRules'
import { type Text, text } from '~/packages/core/text'
import { soundOf } from './links'
import { closesGaps, dropped, neighbourOf, pushed, shifted, without } from './arranging'
import {
  clipsOf,
  endOf,
  findClip,
  hasSound,
  type KeyframeTracks,
  newTrack,
  type TrackKind,
  type VideoClip,
  type VideoProject,
  type VideoTrack,
} from './film'

/** What a command gives back: one step, with what is chosen after it. */
export type FilmChange = { label: Text; film: Partial<VideoProject>; chosen?: string | null }

/** Shorter ones could not be taken hold of. */
export const shortest = 100

/**
 * Looks through the clip lists by id and does not read trackId, so an older copy of a clip still
 * finds its track.
 */
export const trackOf = (film: Pick<VideoProject, 'tracks'>, clip: VideoClip): VideoTrack | undefined =>
  film.tracks.find(({ clips }) => clips.some(({ id }) => id === clip.id))

/**
 * Whatever is not audio, video or image counts as text.
 */
export const rowOf = ({ type }: Pick<VideoClip, 'type'>): TrackKind =>
  type === 'audio' ? 'audio' : type === 'video' || type === 'image' ? 'video' : 'text'

/**
 * Stamps trackId on the clips it puts in, which is how one from another track comes to belong
 * here. Those clips are copies, so comparing them by identity with clips of the old film fails
 * afterwards; other tracks keep their objects.
 */
const withTrack = (tracks: VideoTrack[], id: string, clips: VideoClip[]): VideoTrack[] =>
  tracks.map((track) =>
    track.id === id ? { ...track, clips: clips.map((clip) => ({ ...clip, trackId: id })) } : track,
  )

/** A track that was made for one clip goes with it, as long as another of its kind is left. */
const withoutEmpty = (tracks: VideoTrack[], id: string): VideoTrack[] =>
  tracks.filter(
    (track) =>
      track.id !== id || track.clips.length > 0 || !tracks.some((one) => one !== track && one.type === track.type),
  )

/**
 * Writes the changes over the clip without arranging the row again: a new startTime or duration
 * given here pushes no neighbour.
 */
export function changeClip(
  film: VideoProject,
  id: string,
  changes: Partial<VideoClip>,
  label: Text,
): FilmChange | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  if (!clip || !track) return null
  const clips = track.clips.map((one) => (one === clip ? { ...one, ...changes } : one))
  return { label, film: { tracks: film.tracks.map((one) => (one === track ? { ...one, clips } : one)) } }
}

/**
 * Ask this only for a sound that has a linkId. Without one, undefined would match the first
 * unlinked clip that is not audio.
 */
const filmOfSound = (film: VideoProject, { linkId }: VideoClip) =>
  clipsOf(film).find((one) => one.linkId === linkId && one.type !== 'audio')

/**
 * `at` is the wanted start in the film. isOver wins over trackId, and trackName is used only when
 * a new track is made.
 */
type Drop = { trackId?: string; at: number; isOver?: boolean; trackName: string }

/** Moves a clip along its track or to another one. Over the others it gets a track of its own. */
export function moveClip(film: VideoProject, id: string, { trackId, at, isOver, trackName }: Drop): FilmChange | null {
  const clip = findClip(film, id)
  const from = clip && trackOf(film, clip)
  if (!clip || !from || clip.locked || from.locked) return null
  // Sound that belongs to a film takes the film along.
  const picture = clip.type === 'audio' && clip.linkId ? filmOfSound(film, clip) : undefined
  // The film moves by as much as the sound was dragged: with both at 4000, a sound dropped at 5000
  // sends the film to 5000. Neither trackId nor isOver is passed on, so the film stays on its own
  // track. The second call goes no further, as its clip is not audio.
  if (picture) return moveClip(film, picture.id, { at: picture.startTime + at - clip.startTime, trackName })
  const label = text('videos:step.move', 'Move clip')
  // A target that is missing, locked or of another kind falls back to the clip's own track.
  const to = film.tracks.find((track) => track.id === trackId && track.type === from.type && !track.locked) ?? from
  if (isOver) {
    // The gap left behind stays open. The new track has to be in the list before withoutEmpty
    // runs, as it is what lets an emptied source track go.
    const over = newTrack(film.tracks, from.type, trackName)
    const tracks = withTrack(film.tracks, from.id, without(from.clips, clip, false))
    const placed = { ...clip, trackId: over.id, startTime: Math.max(0, at) }
    return { label, film: { tracks: withoutEmpty([...tracks, { ...over, clips: [placed] }], from.id) } }
  }
  if (to === from) {
    const clips = dropped(from.clips, clip, at, from.type)
    return { label, film: { tracks: withTrack(film.tracks, from.id, clips) } }
  }
  // The target track doesn't hold the clip yet, so dropped finds no former place there and uses
  // `at` without taking a gap off.
  const left = withTrack(film.tracks, from.id, without(from.clips, clip, false))
  const tracks = withTrack(left, to.id, dropped(to.clips, clip, at, to.type))
  return { label, film: { tracks: withoutEmpty(tracks, from.id) } }
}

export function removeClip(film: VideoProject, id: string, leavesGap = false): FilmChange | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  if (!clip || !track || clip.locked || track.locked) return null
  const clips = without(track.clips, clip, !leavesGap && closesGaps(track.type))
  return {
    label: text('videos:step.remove', 'Delete clip'),
    film: { tracks: withoutEmpty(withTrack(film.tracks, track.id, clips), track.id) },
    chosen: null,
  }
}

/**
 * Keeps the keyframes between from and to, in clip time, and moves them by `by`. A finite end
 * without a keyframe gets one with the value sampled there: x going evenly from 0 at 0 to 100 at
 * 4000, cut at 1000, ends with 25 in the first part and starts with 25 in the second.
 */
export const movedKeyframes = (
  tracks: KeyframeTracks | undefined,
  by: number,
  from = 0,
  to = Infinity,
): KeyframeTracks =>
  Object.fromEntries(
    Object.entries(tracks ?? {}).flatMap(([name, keyframes = []]) => {
      if (keyframes.length === 0) return []
      const kept: Keyframe[] = keyframes.filter(({ time }) => time >= from && time <= to)
      const ends = [from, to].filter((time) => Number.isFinite(time) && !kept.some((one) => one.time === time))
      const added = ends.map((time) => {
        // The added keyframe takes over whatever else the last one before it carries, and only its
        // time and value are its own.
        const before = keyframes.findLast((one) => one.time <= time)
        return { ...before, time, value: sampleKeyframes(keyframes, time) ?? 0 }
      })
      const all = [...kept, ...added].toSorted((first, second) => first.time - second.time)
      return [[name, all.map((one) => ({ ...one, time: one.time + by }))]]
    }),
  )

/** Both parts go on looking as the whole did: what moved still moves, and comes and goes only at its own ends. */
export function splitClip(film: VideoProject, id: string, time: number): FilmChange | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  if (!clip || !track || clip.locked || track.locked) return null
  const length = time - clip.startTime
  const rest = clip.duration - length
  // This also refuses a time outside the clip, where one of the two lengths is negative.
  if (length < shortest || rest < shortest) return null
  const rate = clip.playbackRate ?? 1
  const { animation, transitions, keyframeTracks } = clip
  const sound = soundOf(film.tracks, clip)
  // What is cut off becomes spare source: 3000 ms at rate 2 add 6000 to trimEnd. This part now
  // ends at the cut, so endsWithPictures is left to the second one.
  const first: VideoClip = {
    ...clip,
    duration: length,
    trimEnd: clip.trimEnd + rest * rate,
    transitions: transitions?.in && { in: transitions.in },
    animation: animation && { ...animation, exitType: 'none' },
    keyframeTracks: movedKeyframes(keyframeTracks, 0, 0, length),
    fadeOut: 0,
    endsWithPictures: undefined,
  }
  // Starts further into the source: trimStart 500 and 1000 ms at rate 2 give 2500. With a linked
  // sound it needs a linkId of its own, or both halves would claim the same sound.
  const second: VideoClip = {
    ...clip,
    id: crypto.randomUUID(),
    ...ruledLike(clip),
    linkId: sound && crypto.randomUUID(),
    startTime: time,
    duration: rest,
    trimStart: clip.trimStart + length * rate,
    transitions: transitions?.out && { out: transitions.out },
    animation: animation && { ...animation, entranceType: 'none' },
    keyframeTracks: movedKeyframes(keyframeTracks, -length, length),
    fadeIn: 0,
  }
  const clips = track.clips.flatMap((one) => (one === clip ? [first, second] : one))
  const tracks = withTrack(film.tracks, track.id, clips)
  // The later half of the sound. Its duration is still that of the whole; after followLinks the
  // tests find 0-500 and 500-2000.
  const cut = sound && {
    ...sound,
    id: crypto.randomUUID(),
    ...ruledLike(sound),
    linkId: second.linkId,
    startTime: time,
    fadeIn: 0,
  }
  return {
    label: text('videos:step.split', 'Split clip'),
    film: {
      tracks: cut
        ? tracks.map((one) =>
            one.clips.includes(sound)
              ? { ...one, clips: one.clips.flatMap((each) => (each === sound ? [{ ...each, fadeOut: 0 }, cut] : each)) }
              : one,
          )
        : tracks,
    },
    chosen: second.id,
  }
}

/** How far an edge can go: films and sounds have an end, pictures and texts have none. */
export function trimLimits(clip: VideoClip, edge: 'start' | 'end'): [earliest: number, latest: number] {
  // Spare source is divided by the rate to become film time: a trimEnd of 6000 at rate 2 lets the
  // end go 3000 later. The earliest start may be negative, which trimClip turns into a longer
  // clip.
  const rate = clip.playbackRate ?? 1
  const isEndless = !hasSound(clip)
  const spare = (trimmed: number) => (isEndless ? Infinity : Math.max(0, trimmed) / rate)
  return edge === 'start'
    ? [clip.startTime - spare(clip.trimStart), endOf(clip) - shortest]
    : [clip.startTime + shortest, endOf(clip) + spare(clip.trimEnd)]
}

/** Moves an edge of a clip. Whatever touched it there stays beside it. */
export function trimClip(film: VideoProject, id: string, edge: 'start' | 'end', to: number): FilmChange | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  if (!clip || !track || clip.locked || track.locked) return null
  const [earliest, latest] = trimLimits(clip, edge)
  const time = Math.min(latest, Math.max(earliest, to))
  const label = text('videos:step.trim', 'Trim clip')
  const rate = clip.playbackRate ?? 1
  const follows = closesGaps(track.type)
  // Later clips shift by delta first, then pushed clears whatever still overlaps.
  const done = (next: VideoClip, delta: number) => {
    const clips = track.clips.map((one) =>
      one === clip ? next : one.startTime > clip.startTime ? shifted(one, delta) : one,
    )
    return { label, film: { tracks: withTrack(film.tracks, track.id, pushed(clips)) } }
  }
  if (edge === 'end') {
    // Pulling the end from 6000 to 5000 gives a delta of -1000, which trimEnd takes up. Later
    // clips follow only if one touched this end; otherwise just those in the way move. An end set
    // by hand no longer follows the pictures.
    const delta = time - endOf(clip)
    const trimEnd = Math.max(0, clip.trimEnd - delta * rate)
    const next = { ...clip, duration: clip.duration + delta, trimEnd, endsWithPictures: undefined }
    return delta === 0 ? null : done(next, follows && neighbourOf(track.clips, clip, 'end') ? delta : 0)
  }
  // A clip at zero, or touching the one before it, keeps its start, and those behind move instead.
  // Pulling the start of 4000-6000 to 5000 gives 4000-5000, with 1000 more in trimStart.
  const staysPut = follows && (clip.startTime === 0 || neighbourOf(track.clips, clip, 'start') !== undefined)
  // Keeps a start that is free to move from running into an earlier clip.
  const before = Math.max(0, ...track.clips.filter((one) => one.startTime < clip.startTime).map(endOf))
  const offset = (staysPut ? time : Math.max(time, before)) - clip.startTime
  if (offset === 0) return null
  // A cut start drops the keyframes before it; a start pulled out moves them later, so they stay
  // on the same moments of the picture.
  const next = {
    ...clip,
    startTime: staysPut ? clip.startTime : clip.startTime + offset,
    duration: clip.duration - offset,
    trimStart: Math.max(0, clip.trimStart + offset * rate),
    keyframeTracks:
      offset > 0 ? movedKeyframes(clip.keyframeTracks, -offset, offset) : movedKeyframes(clip.keyframeTracks, -offset),
  }
  return done(next, staysPut ? -offset : 0)
}

/** Faster films are shorter, and those after them come sooner. */
export function changeSpeed(film: VideoProject, id: string, playbackRate: number): FilmChange | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  if (!clip || !track) return null
  const rate = Math.min(4, Math.max(0.25, playbackRate))
  // The length in the source stays the same: 4000 at rate 1 becomes 2000 at rate 2. The trims
  // count in the source and need no change.
  const duration = (clip.duration * (clip.playbackRate ?? 1)) / rate
  const delta = neighbourOf(track.clips, clip, 'end') ? duration - clip.duration : 0
  const clips = track.clips.map((one) =>
    one === clip
      ? { ...one, duration, playbackRate: rate }
      : one.startTime > clip.startTime
        ? shifted(one, delta)
        : one,
  )
  return {
    label: text('videos:step.speed', 'Speed'),
    film: { tracks: withTrack(film.tracks, track.id, pushed(clips)) },
  }
}

/**
 * An unknown id still gives back a change, with the tracks as they were.
 */
export function changeTrack(film: VideoProject, id: string, changes: Partial<VideoTrack>, label: Text): FilmChange {
  return { label, film: { tracks: film.tracks.map((track) => (track.id === id ? { ...track, ...changes } : track)) } }
}

/**
 * Markers less than one frame away count as the same: at 25 frames a second, one 39 ms off is
 * removed, while one 40 ms off gets a second beside it.
 */
export function toggleMarker(film: VideoProject, time: number): FilmChange {
  const near = film.markers.find((marker) => Math.abs(marker.time - time) < 1000 / film.frameRate)
  return near
    ? {
        label: text('videos:step.removeMarker', 'Remove marker'),
        film: { markers: film.markers.filter((marker) => marker !== near) },
      }
    : {
        label: text('videos:step.marker', 'Set marker'),
        film: { markers: [...film.markers, { id: crypto.randomUUID(), time }] },
      }
}
