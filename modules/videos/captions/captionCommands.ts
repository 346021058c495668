/*
 * Builds the changes that make, restyle, edit and remove the captions of a film. None of them
 * alters the film it is given: each returns a FilmChange with a new list of tracks, or null when
 * there is nothing to do. Captions are ordinary text clips on the track flagged isCaptions, and
 * every function finds them by that flag. Tracks that are not concerned keep their identity.
 */
import { textClip } from '~/modules/videos/model/addCommands'
import type { FilmChange } from '~/modules/videos/model/clipCommands'
import {
  endOf,
  inTimeOrder,
  newTrack,
  type VideoClip,
  type VideoProject,
  wholePicture,
} from '~/modules/videos/model/film'
import type { TimedCaption } from '~/shared/recording/sound/captions'
import { fontStack } from '~/packages/core/documents/webFonts'
import { text } from '~/packages/core/text'
import { type CaptionRow, diffCaptionEdits } from './captionRows'

export type CaptionLook = Pick<
  VideoClip,
  'fontFamily' | 'fontSize' | 'fontWeight' | 'color' | 'backgroundColor' | 'hasShadow' | 'transform'
>

const captionTrack = ({ tracks }: Pick<VideoProject, 'tracks'>) => tracks.find(({ isCaptions }) => isCaptions)

/** The same list as long as no caption changes. */
export const captionsOf = (film: Pick<VideoProject, 'tracks'>): VideoClip[] | undefined => captionTrack(film)?.clips

/**
 * Rows are sorted by time and hold an end instead of a duration, which is the shape that
 * diffCaptionEdits compares.
 */
export const rowsOf = (clips: VideoClip[]): CaptionRow[] =>
  inTimeOrder(clips).map((clip) => ({
    clipId: clip.id,
    text: clip.text ?? '',
    startTime: clip.startTime,
    endTime: endOf(clip),
  }))

/** In the lower third, and as large as a full line may be. */
export const usualLook = ({ width, height }: VideoProject['resolution']): CaptionLook => ({
  fontFamily: '"Golos Text", sans-serif',
  fontSize: Math.round(Math.min(height * 0.055, width * 0.037)),
  fontWeight: '600',
  color: '#ffffff',
  backgroundColor: 'transparent',
  hasShadow: true,
  transform: { ...wholePicture, x: 5, y: 78, width: 90, height: 10 },
})

/** Puts captions on a track of their own, in the place and with the look of those that were there, else in the brand's typeface. */
export function setCaptions(
  film: VideoProject,
  captions: TimedCaption[],
  name: string,
  brandFont?: string,
): FilmChange {
  const before = captionTrack(film)
  // The first of the old captions stands for the look of all, so making captions again keeps the
  // styling.
  const former = before?.clips[0]
  const ofBrand = brandFont && { fontFamily: fontStack([brandFont]) }
  // The brand's font is spread last to win over the usual one. With no brand font, undefined is
  // spread, which adds nothing.
  const look = former ? lookOf(former) : { ...usualLook(film.resolution), ...ofBrand }
  const track = before ?? { ...newTrack(film.tracks, 'text', name), isCaptions: true }
  // The end of the last caption placed, before which no other may start. Given 0–1000, 200–900 and
  // 800–2000, the second is dropped, as it ends before 1000, and the third runs from 1000 for 1000
  // ms.
  let free = 0
  const clips = captions
    .toSorted((first, second) => first.startMs - second.startMs)
    .flatMap(({ text: words, startMs, endMs }) => {
      const startTime = Math.max(free, startMs)
      if (endMs <= startTime) return []
      free = endMs
      const clip = textClip(words, name)
      // The look comes after the text clip's own values in order to replace them.
      return [{ ...clip, ...look, wordWrap: true, trackId: track.id, startTime, duration: endMs - startTime }]
    })
  const next = { ...track, clips }
  // An existing track is replaced where it stands, so its place among the tracks is kept; a new
  // one goes to the end.
  const tracks = before ? film.tracks.map((one) => (one === before ? next : one)) : [...film.tracks, next]
  return { label: text('videos:step.captions', 'Make captions'), film: { tracks }, chosen: null }
}

export const lookOf = ({
  fontFamily,
  fontSize,
  fontWeight,
  color,
  backgroundColor,
  ...clip
}: VideoClip): CaptionLook => ({
  fontFamily,
  fontSize,
  fontWeight,
  color,
  backgroundColor,
  hasShadow: clip.hasShadow,
  transform: clip.transform,
})

/**
 * Shared by the commands that change clips but keep the track. Without a caption track it gives
 * null instead of an empty change.
 */
function withCaptions(film: VideoProject, change: (clips: VideoClip[]) => VideoClip[], label: FilmChange['label']) {
  const track = captionTrack(film)
  if (!track) return null
  const clips = change(track.clips)
  return { label, film: { tracks: film.tracks.map((one) => (one === track ? { ...track, clips } : one)) } }
}

/** Gives all captions one look. */
export const styleCaptions = (film: VideoProject, look: Partial<CaptionLook>): FilmChange | null =>
  withCaptions(
    film,
    (clips) => clips.map((clip) => ({ ...clip, ...look })),
    text('videos:step.captionLook', 'Look of the captions'),
  )

export function editCaptions(film: VideoProject, edited: CaptionRow[]): FilmChange | null {
  // The clipId becomes the key and is left out of the change, so that only real clip fields are
  // spread onto the clip. Clips without a change stay the same objects.
  const changes = new Map(
    diffCaptionEdits(rowsOf(captionsOf(film) ?? []), edited).map(({ clipId, ...change }) => [clipId, change]),
  )
  if (changes.size === 0) return null
  return withCaptions(
    film,
    (clips) => clips.map((clip) => (changes.has(clip.id) ? { ...clip, ...changes.get(clip.id) } : clip)),
    text('videos:step.caption', 'Change caption'),
  )
}

export function removeCaptions(film: VideoProject): FilmChange | null {
  const track = captionTrack(film)
  if (!track) return null
  // The whole track goes, not just its clips, so the next captions start again from the usual
  // look.
  const tracks = film.tracks.filter((one) => one !== track)
  return { label: text('videos:step.removeCaptions', 'Delete captions'), film: { tracks }, chosen: null }
}
