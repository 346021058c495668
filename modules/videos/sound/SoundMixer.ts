import type { Input, InputAudioTrack } from 'mediabunny'
import { endOf, hasSound, type VideoClip, type VideoProject, type VideoTrack } from '~/modules/videos/model/film'
import { loudness } from '~/modules/videos/playing/sceneAt'
import { readSound } from '~/shared/recording/sound/readSound'
import { type SoundData, soundOf } from '~/shared/recording/sound/soundData'
import { duckedAt } from './duckedAt'
import { panGains } from './panned'
import { beginStretching, type Stretching, stretchMargin, stretchSound } from './stretchSound'

export const mixRate = 48_000
/** Between two of these the loudness goes evenly from one to the other. */
const step = 240

type Heard = { clip: VideoClip; track: VideoTrack }

/** What of a film can be heard. */
export function heardIn({ isMuted, tracks }: VideoProject): Heard[] {
  const audible = isMuted ? [] : tracks.filter(({ muted, visible, volume }) => !muted && visible && volume > 0)
  return audible.flatMap((track) =>
    track.clips.filter((clip) => hasSound(clip) && !clip.muted && clip.volume !== 0).map((clip) => ({ clip, track })),
  )
}

/** Mixes the sound of a film, piece after piece. */
export class SoundMixer {
  private readonly inputOf: (clip: VideoClip) => Input | undefined
  private readonly gains: Float32Array | undefined
  private readonly tracks = new Map<string, Promise<InputAudioTrack | undefined>>()
  private readonly stretched = new Map<string, { state: Stretching; rest: Float32Array[]; made: number }>()
  private readonly heard: Heard[]

  constructor(film: VideoProject, inputOf: (clip: VideoClip) => Input | undefined, gains?: Float32Array) {
    this.inputOf = inputOf
    this.gains = gains
    this.heard = heardIn(film)
  }

  get isSilent(): boolean {
    return this.heard.length === 0
  }

  /** All that is heard between two times in ms, left and right. */
  async mix(from: number, to: number): Promise<SoundData> {
    const length = Math.round(((to - from) / 1000) * mixRate)
    const mixed = [new Float32Array(length), new Float32Array(length)] as const
    for (const { clip, track } of this.heard) {
      if (clip.startTime >= to || endOf(clip) <= from) continue
      // One after the other: a film may have many sounds at once.
      // oxlint-disable-next-line no-await-in-loop
      await this.add(mixed, clip, track, from, to)
    }
    return soundOf([...mixed], mixRate)
  }

  private async add(
    [left, right]: readonly [Float32Array, Float32Array],
    clip: VideoClip,
    track: VideoTrack,
    from: number,
    to: number,
  ): Promise<void> {
    const source = await this.trackOf(clip)
    if (!source) return
    const start = Math.max(from, clip.startTime)
    const first = Math.round(((start - from) / 1000) * mixRate)
    const count = Math.min(left.length - first, Math.round(((Math.min(to, endOf(clip)) - start) / 1000) * mixRate))
    const sound = await this.played(source, clip, start - clip.startTime, count)
    const values = [0, sound.numberOfChannels - 1].map((channel) => sound.getChannelData(channel)) as [
      Float32Array,
      Float32Array,
    ]
    const [ll, rl, lr, rr] = panGains(clip.pan ?? 0, sound.numberOfChannels > 1)
    const gainAt = (index: number) => {
      const time = start + (index / mixRate) * 1000
      const ducked = clip.autoDuck ? duckedAt(this.gains, time) : 1
      return (loudness(clip, time) * ducked * track.volume) / 100
    }
    for (let at = 0; at < count; at += step) {
      const [gain, next] = [gainAt(at), gainAt(at + step)]
      for (let index = at; index < Math.min(count, at + step); index++) {
        const now = gain + ((next - gain) * (index - at)) / step
        const [one, other] = [values[0][index]! * now, values[1][index]! * now]
        left[first + index]! += one * ll + other * rl
        right[first + index]! += one * lr + other * rr
      }
    }
  }

  /** What a clip plays from `passed` ms after its start on, with as many samples as the mix has. */
  private async played(source: InputAudioTrack, clip: VideoClip, passed: number, count: number): Promise<SoundData> {
    const speed = clip.playbackRate ?? 1
    const begin = (clip.trimStart + passed * speed) / 1000
    if (speed !== 1) return this.atOtherSpeed(source, clip, count, speed)
    const seconds = count / mixRate
    return resampled(await readSound(source, begin, begin + seconds + 0.01), begin, count)
  }

  private async atOtherSpeed(
    source: InputAudioTrack,
    clip: VideoClip,
    count: number,
    speed: number,
  ): Promise<SoundData> {
    const known = this.stretched.get(clip.id) ?? { state: beginStretching(), rest: [], made: 0 }
    this.stretched.set(clip.id, known)
    const missing = Math.max(0, count - (known.rest[0]?.length ?? 0))
    const wanted = Math.ceil(missing / 1024) * 1024
    const from = Math.max(0, Math.floor(known.made * speed) - stretchMargin)
    const span = Math.ceil(wanted * speed) + 3 * stretchMargin
    const begin = clip.trimStart / 1000 + from / mixRate
    const sound = resampled(await readSound(source, begin, begin + span / mixRate + 0.01), begin, span)
    const next = stretchSound(sound, from, speed, wanted, known.state)
    const all = Array.from({ length: next.numberOfChannels }, (_, channel) => {
      const before = known.rest[channel] ?? new Float32Array(0)
      const joined = new Float32Array(before.length + wanted)
      joined.set(before)
      joined.set(next.getChannelData(channel), before.length)
      return joined
    })
    known.rest = all.map((values) => values.slice(count))
    known.made += wanted
    return soundOf(
      all.map((values) => values.subarray(0, count)),
      mixRate,
    )
  }

  private trackOf(clip: VideoClip): Promise<InputAudioTrack | undefined> {
    const key = clip.storageKey ?? clip.src ?? ''
    const known = this.tracks.get(key) ?? this.openTrack(clip)
    this.tracks.set(key, known)
    return known
  }

  private async openTrack(clip: VideoClip): Promise<InputAudioTrack | undefined> {
    const track = await this.inputOf(clip)?.getPrimaryAudioTrack()
    return track && (await track.canDecode()) ? track : undefined
  }
}

/** So many samples at the rate of the mix, from a time in seconds on. */
function resampled(sound: SoundData, begin: number, count: number): SoundData {
  const { sampleRate, numberOfChannels } = sound
  const first = begin * sampleRate - Math.floor(begin * sampleRate)
  const pace = sampleRate / mixRate
  const channels = Array.from({ length: numberOfChannels }, (_, channel) => {
    const values = sound.getChannelData(channel)
    if (pace === 1 && first < 1e-6) return values.subarray(0, count)
    return Float32Array.from({ length: count }, (__, index) => {
      const at = first + index * pace
      const before = Math.floor(at)
      const value = values[before] ?? 0
      return value + ((values[before + 1] ?? value) - value) * (at - before)
    })
  })
  return soundOf(channels, mixRate)
}
