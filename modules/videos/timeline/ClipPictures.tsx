/*
 * Draws what fills a clip on the timeline: a row of frames, and a wave of its loudness. Both turn
 * pixels within the clip into times of the source through sourceTime, which takes trimming and
 * speed into account. Both draw just the given part, on a grid fixed to the clip's start, so that
 * pictures and bars keep their places while one scrolls.
 */
import { type FilmMedia, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { loudness } from '~/modules/videos/playing/sceneAt'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { duckedAt } from '~/modules/videos/sound/duckedAt'
import { usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { useMediaFrames, useMediaWave } from './useMediaLooks'

/** The part of a clip that is drawn, in pixels from its start. */
export type Part = { from: number; to: number }

type Props = { clip: VideoClip; media?: FilmMedia; perSecond: number; part: Part }

/**
 * In pixels; it sets the width of a tile from the shape of the picture.
 */
const stripHeight = 40
const barWidth = 3

/** The time in the source that is seen at a place of the clip. */
const sourceTime = ({ trimStart, playbackRate = 1 }: VideoClip, x: number, perSecond: number) =>
  trimStart + ((x * 1000) / perSecond) * playbackRate

/** Frames of the film side by side, each as it is at its place. */
export function VideoFilmstrip({ clip, media, perSecond, part }: Props) {
  const isFilm = mediaKindOf(clip) === 'video'
  const frames = useMediaFrames(clip.storageKey, isFilm)
  const { width = 16, height = 9, poster } = media ?? {}
  // At 16:9 a tile is about 71 px wide. An upright 9:16 would give 22.5, so the lower limit of 24
  // applies.
  const tile = Math.max(24, (stripHeight * width) / height)
  const first = Math.floor(part.from / tile)
  // With tiles of 71 px, a part from 200 to 500 begins at tile 2 and has 6 tiles, those cut by its
  // edges included.
  const count = Math.max(0, Math.ceil(part.to / tile) - first)
  const pictureAt = (x: number) => {
    const time = sourceTime(clip, x, perSecond)
    // Takes the last frame up to 250 ms past the wanted time, which relies on frames being in
    // order of time. Before the first frame that one is used, and the poster while there are none.
    return frames?.findLast((frame) => frame.time <= time + 250)?.address ?? frames?.[0]?.address ?? poster
  }
  return (
    <span
      className={classes(
        'absolute inset-x-0 top-0 overflow-hidden',
        isFilm && !clip.muted ? 'h-10' : 'h-full',
        isFilm && !frames && !poster && 'animate-skeleton',
      )}
    >
      {Array.from({ length: count }, (_, index) => (first + index) * tile).map((x) => {
        // The middle of the tile stands for the whole of it.
        const picture = pictureAt(x + tile / 2)
        return (
          <span
            key={x}
            className="absolute inset-y-0 bg-cover bg-center"
            style={{ left: x, width: tile + 0.5, backgroundImage: picture && `url("${picture}")` }}
          />
        )
      })}
    </span>
  )
}

/** How loud the clip is along its length. */
export function ClipWave({ clip, perSecond, part, className }: Omit<Props, 'media'> & { className: string }) {
  const wave = useMediaWave(clip.storageKey)
  // A clip without autoDuck selects undefined, so changes of the gains don't draw it again.
  const gains = usePart(useFilmEditor().player.ducking, (all) => (clip.autoDuck ? all : undefined))
  if (!wave) return null
  const bars: string[] = []
  const last = Math.min(part.to, (clip.duration * perSecond) / 1000)
  // How many peaks one bar covers: 3 px at 50 px per second, normal speed and 100 peaks per second
  // make 6. At least one is read, however far one zooms in.
  const reach = Math.max(1, Math.round((barWidth / perSecond) * (clip.playbackRate ?? 1) * wave.perSecond))
  for (let x = Math.floor(part.from / barWidth) * barWidth; x < last; x += barWidth) {
    const at = Math.floor((sourceTime(clip, x, perSecond) / 1000) * wave.perSecond)
    let peak = 0
    // The loudest peak under the bar counts, so short sounds don't vanish when zoomed out. Places
    // beyond the wave read as 0.
    for (let index = at; index < at + reach; index++) peak = Math.max(peak, wave.peaks[index] ?? 0)
    const time = clip.startTime + (x * 1000) / perSecond
    // What is heard less is drawn lower; a clip without sound keeps its wave, paler.
    const heard = loudness({ ...clip, muted: false }, time) * duckedAt(gains, time)
    // Heights are out of 100: peak 255 at full loudness gives 96, and silence still leaves a line
    // of 4.
    const tall = Math.max(4, (peak / 255) * heard * 96)
    // Bars are counted from the left of the drawn part and centred: a height of 96 starts at 2.
    bars.push(`M${x - part.from + 0.5} ${((100 - tall) / 2).toFixed(0)}v${tall.toFixed(0)}`)
  }
  const width = Math.max(1, part.to - part.from)
  return (
    <svg
      aria-hidden
      className={classes(
        'pointer-events-none absolute stroke-subtle-foreground',
        className,
        clip.muted && 'opacity-30',
      )}
      style={{ left: part.from, width }}
      viewBox={`0 0 ${width} 100`}
      preserveAspectRatio="none"
    >
      <path d={bars.join('')} strokeWidth={1.5} fill="none" vectorEffect="non-scaling-stroke" />
    </svg>
  )
}
