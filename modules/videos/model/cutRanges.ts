import type { Range } from '~/shared/recording/sound/removableRanges'
import { ruledLike } from '~/packages/core/templates/rules/filmRules'
import { text } from '~/packages/core/text'
import { closesGaps, shifted } from './arranging'
import { type FilmChange, movedKeyframes, trackOf } from './clipCommands'
import { endOf, findClip, hasSound, type VideoClip, type VideoProject } from './film'
import { soundOf } from './links'

/** What a range has to take of a clip to count, the shortest piece that stays, and what has to be left of it all. */
const least = { removed: 50, piece: 100, kept: 200 }

type Cut = { pieces: Range[]; removedCount: number; removedMs: number }

type Place = Pick<VideoClip, 'startTime' | 'duration' | 'trimStart' | 'playbackRate'>

/** Ranges of the film as times in the source of a clip, which stay when it is moved or trimmed. */
export const rangesInSource = <Part extends Range>({ startTime, trimStart, playbackRate = 1 }: Place, ranges: Part[]) =>
  ranges.map((range): Part => {
    const inSource = (time: number) => trimStart + (time - startTime) * playbackRate
    return { ...range, start: inSource(range.start), end: inSource(range.end) }
  })

/** Where the film shows ranges of a source by now, without those that a clip no longer holds. */
export const rangesInFilm = <Part extends Range>(clip: Place, ranges: Part[]) =>
  ranges.flatMap((range) => {
    const { startTime, trimStart, playbackRate = 1 } = clip
    const inFilm = (time: number) =>
      Math.min(endOf(clip), Math.max(startTime, startTime + (time - trimStart) / playbackRate))
    const placed: Part & { source: Range } = {
      ...range,
      start: inFilm(range.start),
      end: inFilm(range.end),
      source: { start: range.start, end: range.end },
    }
    return placed.end - placed.start < least.removed ? [] : [placed]
  })

/** What is left of a clip without some ranges of the film; nothing where it would hardly be one. */
export function keptPieces(clip: Pick<VideoClip, 'startTime' | 'duration'>, ranges: Range[]): Cut | undefined {
  const end = endOf(clip)
  const pieces: Range[] = []
  let cursor = clip.startTime
  let removedCount = 0
  const keep = (to: number) => {
    if (to - cursor >= least.piece) pieces.push({ start: cursor, end: to })
  }
  for (const range of ranges) {
    const [from, to] = [Math.max(clip.startTime, range.start), Math.min(end, range.end)]
    if (to - from < least.removed) continue
    removedCount++
    keep(from)
    cursor = Math.max(cursor, to)
  }
  keep(end)
  const kept = pieces.reduce((sum, piece) => sum + piece.end - piece.start, 0)
  if (removedCount === 0 || pieces.length === 0 || kept < least.kept) return undefined
  return { pieces, removedCount, removedMs: clip.duration - kept }
}

/** Where a moment of the film is found once only some pieces of a clip are left. */
function timeAfter(time: number, clip: Pick<VideoClip, 'startTime' | 'duration'>, { pieces, removedMs }: Cut): number {
  if (time <= clip.startTime) return time
  if (time >= endOf(clip)) return time - removedMs
  const passed = pieces.reduce((sum, { start, end }) => sum + Math.max(0, Math.min(time, end) - start), 0)
  return clip.startTime + passed
}

/** Captions stay with what is said. Those of a word that was cut out go with it. */
const keptCaptions = (captions: VideoClip[], clip: VideoClip, cut: Cut): VideoClip[] =>
  captions.flatMap((caption) => {
    const startTime = timeAfter(caption.startTime, clip, cut)
    const duration = timeAfter(endOf(caption), clip, cut) - startTime
    return duration < least.piece ? [] : [{ ...caption, startTime, duration }]
  })

/** Cuts ranges of the film out of a clip and the sound that belongs to it. What comes after them moves up. */
export function removeRangesFromClip(
  film: VideoProject,
  id: string,
  ranges: Range[],
): (FilmChange & Pick<Cut, 'removedCount' | 'removedMs'>) | null {
  const clip = findClip(film, id)
  const track = clip && trackOf(film, clip)
  const cut = clip && keptPieces(clip, ranges)
  if (!clip || !track || !cut || clip.locked || track.locked) return null
  const rate = hasSound(clip) ? (clip.playbackRate ?? 1) : 1
  const sound = soundOf(film.tracks, clip)
  const last = cut.pieces.length - 1
  let startTime = clip.startTime
  const placed = cut.pieces.map(({ start, end }, index): VideoClip => {
    const from = start - clip.startTime
    const piece: VideoClip = {
      ...clip,
      ...(index > 0 && { id: crypto.randomUUID(), ...ruledLike(clip) }),
      // Each piece goes with its own sound.
      linkId: sound && index > 0 ? crypto.randomUUID() : clip.linkId,
      startTime,
      duration: end - start,
      trimStart: clip.trimStart + from * rate,
      trimEnd: clip.trimEnd + (endOf(clip) - end) * rate,
      keyframeTracks: movedKeyframes(clip.keyframeTracks, -from, from, end - clip.startTime),
      transitions: {
        ...(index === 0 && { in: clip.transitions?.in }),
        ...(index === last && { out: clip.transitions?.out }),
      },
      animation: clip.animation && {
        ...clip.animation,
        ...(index > 0 && { entranceType: 'none' }),
        ...(index < last && { exitType: 'none' }),
      },
      fadeIn: index === 0 ? clip.fadeIn : 0,
      fadeOut: index === last ? clip.fadeOut : 0,
      endsWithPictures: undefined,
    }
    startTime += piece.duration
    return piece
  })
  const gap = closesGaps(track.type) ? cut.removedMs : 0
  const tracks = film.tracks.map((one) => {
    if (one === track) {
      const clips = track.clips.flatMap((other) =>
        other === clip ? placed : [other.startTime > clip.startTime ? shifted(other, -gap) : other],
      )
      return { ...one, clips }
    }
    if (one.isCaptions && !clip.autoDuck) return { ...one, clips: keptCaptions(one.clips, clip, cut) }
    if (!sound || !one.clips.includes(sound)) return one
    const clips = one.clips.flatMap((other) =>
      other === sound
        ? placed.map((piece, index) => ({
            ...sound,
            ...(index > 0 && { id: crypto.randomUUID(), ...ruledLike(sound) }),
            linkId: piece.linkId,
            startTime: piece.startTime,
            duration: piece.duration,
            trimStart: piece.trimStart,
            trimEnd: piece.trimEnd,
            fadeIn: index === 0 ? sound.fadeIn : 0,
            fadeOut: index === last ? sound.fadeOut : 0,
          }))
        : [other],
    )
    return { ...one, clips }
  })
  return {
    label: text('videos:step.cutPauses', 'Cut pauses'),
    film: { tracks },
    chosen: clip.id,
    removedCount: cut.removedCount,
    removedMs: cut.removedMs,
  }
}

/** The same for several clips, as one step. */
export function removeRangesFromClips(
  film: VideoProject,
  cuts: { clip: VideoClip; ranges: Range[] }[],
): FilmChange | null {
  // What comes after a cut moves, so the last clip goes first.
  return cuts
    .toSorted((one, other) => other.clip.startTime - one.clip.startTime)
    .reduce<FilmChange | null>(
      (change, { clip, ranges }) => removeRangesFromClip({ ...film, ...change?.film }, clip.id, ranges) ?? change,
      null,
    )
}
