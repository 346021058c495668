import { Pause, Play } from 'lucide-react'
import { type PointerEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SpeakerTurn } from '~/packages/core/meetings/recording'
import { clockText } from '~/shared/recording/clockText'
import { classes } from '~/shared/ui/classes'
import { type Player, usePlayer } from '~/shared/recording/player'

type Props = { player: Player; turns: readonly SpeakerTurn[] | null; seconds: number | null }

const rates = [1, 1.25, 1.5, 2]

/** Play, time and speed, and a bar in which each piece is one person's turn. */
export function PlayerBar({ player, turns, seconds }: Props) {
  const { t } = useTranslation('notes')
  const isPlaying = usePlayer(player, player.isPlaying)
  const now = usePlayer(player, () => Math.floor(player.time()))
  const rate = usePlayer(player, player.rate)
  const length = usePlayer(player, player.duration) ?? seconds ?? 0
  const Icon = isPlaying ? Pause : Play
  return (
    <div className="flex h-14 items-center gap-3">
      <button
        type="button"
        aria-label={isPlaying ? t('pausePlayer', 'Pause') : t('play', 'Play')}
        onClick={player.toggle}
        className="grid size-10 shrink-0 place-items-center rounded-full bg-muted hover:bg-pressed"
      >
        <Icon size={18} className="fill-current" aria-hidden />
      </button>
      <span className="tnum min-w-10 text-end text-sm font-medium">{clockText(now * 1000)}</span>
      <Track player={player} turns={turns ?? []} length={length} now={now} />
      <span className="tnum text-sm text-muted-foreground">{clockText(length * 1000)}</span>
      <button
        type="button"
        aria-label={t('speed', 'Speed: {{rate}} times', { rate })}
        onClick={() => player.setRate(rates[(rates.indexOf(rate) + 1) % rates.length] ?? 1)}
        className="tnum touch-target relative h-7 min-w-9 shrink-0 rounded-md text-sm text-muted-foreground hover:bg-hover"
      >
        {rate}×
      </button>
    </div>
  )
}

type TrackProps = { player: Player; turns: readonly SpeakerTurn[]; length: number; now: number }

function Track({ player, turns, length, now }: TrackProps) {
  const { t } = useTranslation('notes')
  const [hint, setHint] = useState<{ text: string; place: number }>()
  const part = (seconds: number) => `${length > 0 ? Math.min(100, (100 * seconds) / length) : 0}%`
  const placeIn = (event: PointerEvent<HTMLElement>) => {
    const { left, width } = event.currentTarget.getBoundingClientRect()
    return ((event.clientX - left) / width) * length
  }
  const pieces = turns.filter((turn) => turn.end > turn.start)
  return (
    <span
      className="relative flex h-8 min-w-0 flex-1 items-center"
      onPointerMove={(event) => {
        const place = placeIn(event)
        const turn = pieces.findLast(({ start }) => start <= place)
        setHint({ text: [turn?.speaker, clockText(place * 1000)].filter(Boolean).join(' · '), place })
      }}
      onPointerLeave={() => setHint(undefined)}
    >
      {/* The pieces are a drawing; the slider over them takes pointer and keys. Phones show it plain. */}
      <span aria-hidden className="absolute inset-x-0 h-1 rounded-full bg-muted" />
      <span aria-hidden className="absolute inset-x-0 hidden h-1.5 overflow-hidden md:block">
        {pieces.map(({ start, end }) => (
          <span
            key={start}
            style={{ insetInlineStart: part(start), width: `calc(${part(end - start)} - 2px)` }}
            className={classes('absolute h-full min-w-0.5 rounded-full', end <= now ? 'bg-primary' : 'bg-primary/30')}
          />
        ))}
      </span>
      <span
        aria-hidden
        style={{ width: part(now) }}
        className={classes('absolute start-0 h-1 rounded-full bg-primary', pieces.length > 0 && 'md:hidden')}
      />
      <span
        aria-hidden
        style={{ insetInlineStart: part(now) }}
        className="absolute size-3 -translate-x-1/2 rounded-full bg-primary shadow-xs rtl:translate-x-1/2"
      />
      <input
        type="range"
        aria-label={t('place', 'Place in the recording')}
        aria-valuetext={clockText(now * 1000)}
        min={0}
        max={Math.max(1, Math.round(length))}
        value={now}
        onChange={(event) => player.seek(Number(event.target.value), player.isPlaying())}
        className="absolute inset-0 w-full cursor-pointer opacity-0 focus-visible:opacity-20"
      />
      {hint && (
        <span
          aria-hidden
          style={{ insetInlineStart: part(hint.place) }}
          className="on-ink pointer-events-none absolute bottom-8 z-tooltip -translate-x-1/2 rounded-sm px-2 py-1 text-xs whitespace-nowrap rtl:translate-x-1/2"
        >
          {hint.text}
        </span>
      )}
    </span>
  )
}
