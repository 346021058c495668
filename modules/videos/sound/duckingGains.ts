import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { mediaLooks } from '~/modules/videos/media/mediaLooks'
import type { Wave } from '~/modules/videos/media/mediaWorker'
import { clipsOf, hasSound, lengthOf, type VideoProject } from '~/modules/videos/model/film'
import { soundOf } from '~/shared/recording/sound/soundData'
import { duckingEnvelope, duckingWindow } from './duckingEnvelope'

/** The waves of the timeline are sound enough to hear whether somebody speaks. */
const heard = ({ peaks, loudest, perSecond }: Wave) =>
  soundOf([Float32Array.from(peaks, (peak) => (peak / 255) * loudest)], perSecond)

/** How loud the music of a film may be, for each moment; nothing where none makes room for others. */
export async function duckingGains(
  film: Pick<VideoProject, 'tracks' | 'slides'>,
  files: Pick<MediaFiles, 'sourceOf'>,
): Promise<Float32Array | undefined> {
  if (!clipsOf(film).some(({ autoDuck }) => autoDuck)) return undefined
  const clips = film.tracks.flatMap((track) =>
    track.muted || !track.visible
      ? []
      : track.clips
          .filter((clip) => hasSound(clip) && !clip.autoDuck && !clip.muted && clip.storageKey)
          .map((clip) => ({ clip, volume: ((clip.volume ?? 100) * track.volume) / 100 })),
  )
  const keys = [...new Set(clips.map(({ clip }) => clip.storageKey ?? ''))]
  const waves = new Map(
    await Promise.all(
      keys.map(
        async (key) => [key, await mediaLooks('wave', key, () => files.sourceOf(key)).catch(() => null)] as const,
      ),
    ),
  )
  const sources = clips.flatMap(({ clip, volume }) => {
    const wave = waves.get(clip.storageKey ?? '')
    if (!wave) return []
    const { startTime, trimStart, duration, playbackRate } = clip
    const times = { startTimeMs: startTime, trimStartMs: trimStart, durationMs: duration, playbackRate }
    return [{ buffer: heard(wave), volume, autoDuck: false, ...times }]
  })
  return duckingEnvelope(sources, Math.ceil(lengthOf(film) / duckingWindow), 1000 / duckingWindow, 1)
}
