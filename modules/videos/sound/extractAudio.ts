import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { endOf, hasSound, inTimeOrder, type VideoClip, type VideoProject } from '~/modules/videos/model/film'
import { openMedia } from '~/modules/videos/rendering/openMedia'
import { type AudioSegment, mixAudioSegments } from './mixAudioSegments'
import { readSound } from './readSound'
import { type SoundData, soundOf } from './soundData'

/** Enough for speech, and small enough for an hour of it. */
export const speechRate = 16_000
const piece = 30

type Files = Pick<MediaFiles, 'sourceOf'>

/** All channels as one, at the rate of speech. */
function forSpeech(sound: SoundData): Float32Array {
  const channels = Array.from({ length: sound.numberOfChannels }, (_, channel) => sound.getChannelData(channel))
  const pace = sound.sampleRate / speechRate
  return Float32Array.from({ length: Math.floor(sound.length / pace) }, (_, index) => {
    const [from, to] = [
      Math.floor(index * pace),
      Math.max(Math.floor(index * pace) + 1, Math.floor((index + 1) * pace)),
    ]
    let sum = 0
    for (const channel of channels) for (let at = from; at < to; at++) sum += channel[at] ?? 0
    return sum / (to - from) / channels.length
  })
}

/** What is heard in a part of a file, in ms; nothing where it has no sound or can't be read. */
async function soundOfFile(source: Blob | string, from = 0, to = Infinity): Promise<SoundData | undefined> {
  const input = openMedia(source)
  try {
    const track = await input.getPrimaryAudioTrack()
    if (!track) {
      console.warn('No audio track found in video')
      return undefined
    }
    const end = Math.min(to / 1000, await input.computeDuration([track]))
    const pieces: Float32Array[] = []
    for (let start = from / 1000; start < end; start += piece)
      // oxlint-disable-next-line no-await-in-loop -- decoded piece after piece, as a whole film would not fit
      pieces.push(forSpeech(await readSound(track, start, Math.min(end, start + piece))))
    const samples = new Float32Array(pieces.reduce((sum, { length }) => sum + length, 0))
    let at = 0
    for (const one of pieces) {
      samples.set(one, at)
      at += one.length
    }
    return samples.length > 0 ? soundOf([samples], speechRate) : undefined
  } catch (error) {
    console.warn('Failed to extract audio from video:', error)
    return undefined
  } finally {
    input.dispose()
  }
}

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
