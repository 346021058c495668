import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { endOf, hasSound, inTimeOrder, type VideoClip, type VideoProject } from '~/modules/videos/model/film'
import type { SoundData } from '~/shared/recording/sound/soundData'
import { soundOfFile, speechRate } from '~/shared/recording/sound/soundOfFile'
import { type AudioSegment, mixAudioSegments } from './mixAudioSegments'

type Files = Pick<MediaFiles, 'sourceOf'>

/** The sound of a clip in the time of its source: whoever finds times in it divides them by the clip's speed. */
export async function extractClipAudio(clip: VideoClip, files: Files): Promise<SoundData | undefined> {
  const source = clip.storageKey ? await files.sourceOf(clip.storageKey) : clip.src
  const length = clip.duration * (clip.playbackRate ?? 1)
  return source ? soundOfFile(source, clip.trimStart, clip.trimStart + length) : undefined
}

export type TrackAudio = {
  sound: SoundData
  durationMs: number
  /** Where it begins in the film. */
  timelineOffsetMs: number
}

/** The sound of a whole track, as it is heard in the film. */
export async function extractTrackAudio(
  film: Pick<VideoProject, 'tracks'>,
  trackId: string,
  files: Files,
  onProgress: (part: number) => void,
): Promise<TrackAudio | undefined> {
  const track = film.tracks.find(({ id }) => id === trackId)
  const clips = inTimeOrder(track?.clips.filter((clip) => hasSound(clip)) ?? [])
  const [first, last] = [clips[0], clips.at(-1)]
  if (!first || !last) return undefined
  const offset = first.startTime
  const segments: AudioSegment[] = []
  for (const [index, clip] of clips.entries()) {
    onProgress(index / clips.length)
    // oxlint-disable-next-line no-await-in-loop -- one file after the other
    const buffer = await extractClipAudio(clip, files)
    const { startTime, duration, playbackRate } = clip
    if (buffer)
      segments.push({ buffer, startMs: startTime - offset, clipDurationMs: duration, trimStartMs: 0, playbackRate })
  }
  if (segments.length === 0) return undefined
  const durationMs = endOf(last) - offset
  return { sound: mixAudioSegments(segments, durationMs, speechRate), durationMs, timelineOffsetMs: offset }
}
