import { addClips, addOver, clipOfMedia, textClip, type TrackNames } from '~/modules/videos/model/addCommands'
import { changeClip, changeSpeed, type FilmChange } from '~/modules/videos/model/clipCommands'
import { type FilmMedia, newTrack, type VideoClip, type VideoProject, wholePicture } from '~/modules/videos/model/film'
import { setTransition } from '~/modules/videos/model/transitionCommands'
import { text } from '~/packages/core/text'
import type { AssistantAction } from './assistantActions'

const label = text('videos:step.assistant', 'Assistant')

/** How the brand writes. */
type TextLook = Pick<VideoClip, 'fontFamily'>
type TextAction = Extract<AssistantAction, { action: 'add_text' }>

/** Words in the middle of the picture, on the first track for texts. */
export function applyAddTextAction(
  { text: words, startTimeMs, durationMs, color = '#FFFFFF' }: TextAction,
  film: VideoProject,
  look: TextLook,
): Partial<VideoProject> {
  const known = film.tracks.find((track) => track.type === 'text' && !track.isCaptions)
  const track = known ?? newTrack(film.tracks, 'text', 'Text')
  const clip: VideoClip = {
    ...textClip(words, 'Text', { fontSize: 72, fontWeight: '700', color, ...look }),
    trackId: track.id,
    startTime: startTimeMs,
    duration: durationMs,
    transform: { ...wholePicture, x: 5, y: 40, width: 90, height: 20 },
    autoSize: false,
    wordWrap: true,
  }
  const isFree = track.clips.every(
    (one) => one.startTime >= startTimeMs + durationMs || one.startTime + one.duration <= startTimeMs,
  )
  // Two at the same time need a track each.
  if (!isFree) return addOver(film, clip, startTimeMs, { text: 'Text', video: 'Films', audio: 'Sound' }).film
  const next = { ...track, clips: [...track.clips, clip] }
  return { tracks: known ? film.tracks.map((one) => (one === known ? next : one)) : [...film.tracks, next] }
}

function cutTo(clip: VideoClip, length = clip.duration): VideoClip {
  if (clip.type === 'image') return { ...clip, duration: length }
  const shown = Math.min(clip.duration, length)
  return { ...clip, duration: shown, trimEnd: clip.duration - shown }
}

function changeFor(
  film: VideoProject,
  action: AssistantAction,
  media: FilmMedia | undefined,
  names: TrackNames,
  look: TextLook,
): Partial<VideoProject> {
  if (action.action === 'add_text') return applyAddTextAction(action, film, look)
  if (action.action === 'set_transition')
    return setTransition(film, action, action.transition, { duration: action.durationMs })?.film ?? {}
  if (action.action === 'update_clip') {
    const { playbackRate, ...changes } = action.changes
    const changed = { ...film, ...changeClip(film, action.clipId, changes, label)?.film }
    return { ...changed, ...(playbackRate && changeSpeed(changed, action.clipId, playbackRate)?.film) }
  }
  if (!media) return {}
  const clip = cutTo(clipOfMedia(media), action.durationMs)
  const shown: VideoClip =
    clip.type === 'audio'
      ? { ...clip, fadeIn: 500, fadeOut: 1500, endsWithPictures: action.durationMs === undefined }
      : { ...clip, fitMode: 'cover' }
  const place = { names, media: [media], at: action.startTimeMs }
  const isMusic = clip.type === 'audio'
  if (!isMusic && !film.slides) return addClips(film, [shown], place).film
  // Music plays under all that is heard already, and pictures lie over what is on their slide.
  const over = addOver(film, isMusic ? { ...shown, autoDuck: true } : shown, action.startTimeMs ?? 0, names).film
  return { ...over, media: [...(film.media ?? []), media] }
}

/** All actions together as one step. `media` holds what was found in stock, in their order. */
export function applyAssistantActions(
  film: VideoProject,
  actions: AssistantAction[],
  media: (FilmMedia | undefined)[],
  names: TrackNames,
  look: TextLook = {},
): FilmChange {
  const next = actions.reduce(
    (now, action, index) => ({ ...now, ...changeFor(now, action, media[index], names, look) }),
    film,
  )
  return { label, film: { tracks: next.tracks, media: next.media } }
}
