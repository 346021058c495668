import { Maximize, Pause, Play, Volume2, VolumeX } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import type { FilmComment, HighlightClip } from '~/packages/core/recordings/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { type Player, usePlayer } from '~/shared/recording/player'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { toggleFullScreen } from '~/shared/ui/toggleFullScreen'
import { groupFaces } from './groupFaces'

type Props = {
  player: Player
  src: string | null
  poster: string | null
  seconds: number | null
  clips: HighlightClip[]
  comments: FilmComment[]
  /** Once, when it first plays. */
  onPlay?: () => void
}

const rates = [1, 1.25, 1.5, 2]
/** The controls go after this long without a movement, in milliseconds. */
const patience = 3000

/** A film with its highlights below the bar and the faces of those who said something above it. */
export function FilmPlayer({ player, src, poster, seconds, clips, comments, onPlay }: Props) {
  const { t } = useTranslation('social')
  const frame = useRef<HTMLDivElement>(null)
  const hasPlayed = useRef(false)
  const [isCalm, setCalm] = useState(false)
  const [isMuted, setMuted] = useState(false)
  const [shape, setShape] = useState(16 / 9)
  const isPlaying = usePlayer(player, player.isPlaying)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const move = () => {
    setCalm(false)
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setCalm(true), patience)
  }
  useEffect(() => () => clearTimeout(timer.current), [])
  const isHidden = isPlaying && isCalm
  return (
    <div
      ref={frame}
      onPointerMove={move}
      onFocus={move}
      // Films that stand upright are as high as the window allows.
      style={{ aspectRatio: shape }}
      className="relative max-h-[75dvh] w-full overflow-hidden rounded-lg bg-frame"
    >
      {/* What is said stands below the film, once it is written down. */}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
      <video
        ref={player.attach}
        src={src ?? undefined}
        poster={poster ?? undefined}
        muted={isMuted}
        playsInline
        preload="metadata"
        onLoadedMetadata={({ currentTarget: { videoWidth, videoHeight } }) => {
          if (videoWidth && videoHeight) setShape(videoWidth / videoHeight)
        }}
        onClick={player.toggle}
        // The browser's menu offers the file, also to people who may only watch.
        onContextMenu={(event) => event.preventDefault()}
        onPlay={() => {
          move()
          if (!hasPlayed.current) onPlay?.()
          hasPlayed.current = true
        }}
        className="size-full object-contain"
      />
      <div
        className={classes(
          'on-ink absolute inset-x-3 bottom-3 flex h-12 items-center gap-2 rounded-md px-2 transition-opacity duration-slow',
          isHidden && 'opacity-0 focus-within:opacity-100',
        )}
      >
        <IconButton
          icon={isPlaying ? Pause : Play}
          iconSize={18}
          label={isPlaying ? t('player.pause', 'Pause') : t('player.play', 'Play')}
          onClick={player.toggle}
        />
        <Line player={player} seconds={seconds} clips={clips} comments={comments} />
        <IconButton
          icon={isMuted ? VolumeX : Volume2}
          iconSize={18}
          label={isMuted ? t('player.soundOn', 'Sound on') : t('player.soundOff', 'Sound off')}
          onClick={() => setMuted(!isMuted)}
        />
        <Speed player={player} />
        <IconButton
          icon={Maximize}
          iconSize={18}
          label={t('player.wholeScreen', 'Full screen')}
          onClick={() => toggleFullScreen(frame.current)}
        />
      </div>
    </div>
  )
}

function Speed({ player }: { player: Player }) {
  const { t } = useTranslation('social')
  const rate = usePlayer(player, player.rate)
  return (
    <button
      type="button"
      aria-label={t('player.speed', 'Speed: {{rate}} times', { rate })}
      onClick={() => player.setRate(rates[(rates.indexOf(rate) + 1) % rates.length] ?? 1)}
      className="tnum h-8 min-w-9 rounded-md text-sm hover:bg-hover"
    >
      {rate}×
    </button>
  )
}

function Line({ player, seconds, clips, comments }: Pick<Props, 'player' | 'seconds' | 'clips' | 'comments'>) {
  const { t } = useTranslation('social')
  const line = useRef<HTMLSpanElement>(null)
  const [width, setWidth] = useState(0)
  useEffect(() => {
    if (!line.current) return
    const sizes = new ResizeObserver(([entry]) => setWidth(entry?.contentRect.width ?? 0))
    sizes.observe(line.current)
    return () => sizes.disconnect()
  }, [])
  const now = usePlayer(player, () => Math.floor(player.time()))
  const length = usePlayer(player, player.duration) ?? seconds ?? 0
  const part = (at: number) => `${length > 0 ? Math.min(100, (100 * at) / length) : 0}%`
  return (
    <>
      <span className="tnum text-sm font-medium">{clockText(now * 1000)}</span>
      <span ref={line} className="relative flex h-8 min-w-0 flex-1 items-center">
        <span aria-hidden className="absolute inset-x-0 h-1 rounded-full bg-raised" />
        <span aria-hidden style={{ width: part(now) }} className="absolute start-0 h-1 rounded-full bg-white" />
        {clips.map(({ start, end, title }) => (
          <span
            key={`${start} ${title}`}
            aria-hidden
            style={{ insetInlineStart: part(start), width: part(end - start) }}
            className="absolute bottom-1 h-0.5 rounded-full bg-amber"
          />
        ))}
        {groupFaces(comments, length, width).map(({ at, faces }) => (
          <button
            key={at}
            type="button"
            aria-label={
              faces.length === 1
                ? t('player.toComment', 'To the comment at {{time}}', { time: clockText(at * 1000) })
                : t('player.toComments', 'To {{count}} comments at {{time}}', {
                    count: faces.length,
                    time: clockText(at * 1000),
                  })
            }
            onClick={() => player.seek(at)}
            style={{ insetInlineStart: part(at) }}
            className="absolute bottom-10 z-sticky -translate-x-1/2 rounded-full ring-2 ring-frame rtl:translate-x-1/2"
          >
            {faces.length === 1 ? (
              <Avatar name={faces[0]!.author_name ?? ''} url={faces[0]!.avatar_url} size={24} />
            ) : (
              <span className="tnum flex size-6 items-center justify-center rounded-full bg-raised text-2xs font-medium">
                {faces.length}
              </span>
            )}
          </button>
        ))}
        <input
          type="range"
          aria-label={t('player.place', 'Place in the video')}
          aria-valuetext={clockText(now * 1000)}
          min={0}
          max={Math.max(1, Math.round(length))}
          value={now}
          onChange={(event) => player.seek(Number(event.target.value), player.isPlaying())}
          className="absolute inset-0 w-full cursor-pointer opacity-0 focus-visible:opacity-20"
        />
      </span>
      <span className="tnum text-sm text-muted-foreground">{clockText(length * 1000)}</span>
    </>
  )
}
