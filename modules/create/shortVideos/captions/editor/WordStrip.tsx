import { VolumeX } from 'lucide-react'
import {
  memo,
  useEffect,
  useMemo,
  useRef,
  useState,
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
} from 'react'
import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import { lastBegun, maskWord } from '~/modules/create/shortVideos/captions/cues'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import type { CaptionPlayer } from './captionPlayer'
import { layOutStrip, stripXToTime, timeToStripX, type StripChip, type StripMarker } from './stripLayout'
import { StripWave } from './StripWave'

type Props = {
  data: Pick<CaptionData, 'words' | 'splitPointIndices' | 'censoredWordIndices' | 'captionOffset'>
  player: CaptionPlayer
  peaks?: Uint8Array
  chosen: number | undefined
  onChoose: (index: number) => void
  /** Which word is being written. */
  writing: number | undefined
  onWriting: (index: number | undefined) => void
  onWrite: (index: number, text: string) => void
  onRemove: (index: number) => void
  /** A press chooses what is bleeped, and words are not written. */
  isCensoring: boolean
  /** While somebody drags the strip. */
  onDragging?: (isDragging: boolean) => void
}

const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 }
/** Beyond the window, so that nothing is missing while the strip moves. In pixels. */
const spare = 400
const widths = new Map<string, number>()
let pen: CanvasRenderingContext2D | null | undefined

/** How wide a chip is with these words. */
function widthOfChip(text: string): number {
  const known = widths.get(text)
  if (known) return known
  pen ??= document.createElement('canvas').getContext('2d')
  if (pen) pen.font = '500 14px "Golos Text", "Golos Fallback", system-ui, sans-serif'
  const width = Math.max(32, Math.ceil(pen?.measureText(text).width ?? text.length * 8) + 24)
  widths.set(text, width)
  return width
}

type ChipProps = StripChip & {
  text: string
  isCurrent: boolean
  isChosen: boolean
  isBleeped: boolean
  isFirst: boolean
}

const Chip = memo(function Chip({ index, left, width, text, isCurrent, isChosen, isBleeped, isFirst }: ChipProps) {
  return (
    <button
      type="button"
      data-word-chip={index}
      tabIndex={isFirst ? 0 : -1}
      aria-pressed={isChosen}
      aria-current={isCurrent || undefined}
      style={{ left, width }}
      className={classes(
        'absolute top-2 flex h-9 items-center justify-center rounded-md border text-sm font-medium whitespace-nowrap',
        isCurrent ? 'border-primary bg-primary text-primary-foreground' : 'bg-card hover:bg-muted',
        isChosen && 'ring-2 ring-ring',
        isBleeped && !isCurrent && 'border-destructive text-red-text',
      )}
    >
      {isBleeped ? maskWord(text) : text}
    </button>
  )
})

type WordFieldProps = { place: StripChip; word: string; onWritten: (text: string) => void }

/** A word that is being written, in its place. */
function WordField({ place, word, onWritten }: WordFieldProps) {
  const { t } = useTranslation('glinto')
  return (
    <input
      autoFocus
      dir="auto"
      aria-label={t('captions.word', 'Word')}
      defaultValue={word}
      style={{ left: place.left, width: Math.max(96, place.width + 24) }}
      onFocus={({ currentTarget }) => currentTarget.select()}
      onBlur={({ currentTarget }) => onWritten(currentTarget.value)}
      onKeyDown={(event) => {
        event.stopPropagation()
        if (event.key === 'Escape') event.currentTarget.value = word
        if (event.key === 'Escape' || event.key === 'Enter') event.currentTarget.blur()
      }}
      data-escapes
      className="absolute top-2 h-9 cursor-text rounded-md border border-primary bg-card px-2 text-sm font-medium outline-none pointer-coarse:text-lg"
    />
  )
}

/** Whoever drags the row, or the playhead, leads the film along. */
function useScrubbing(player: CaptionPlayer, markers: StripMarker[], onDragging?: (isDragging: boolean) => void) {
  const [isDragging, setDragging] = useState(false)
  const scrub = (event: PointerEvent<HTMLDivElement>) => {
    const { target, currentTarget, pointerId, clientX } = event
    if (!(target instanceof Element) || target.closest('input')) return
    const isOnRow = target.closest('[data-word-row]') && !target.closest('[data-word-chip]')
    if (!target.closest('[data-word-gripper]') && !isOnRow) return
    event.preventDefault()
    event.stopPropagation()
    player.pause()
    const begin = timeToStripX(player.time.get(), markers)
    const setMoving = (isMoving: boolean) => {
      setDragging(isMoving)
      onDragging?.(isMoving)
    }
    setMoving(true)
    try {
      currentTarget.setPointerCapture(pointerId)
    } catch {
      // The drag goes on without it.
    }
    const move = ({ clientX: now }: globalThis.PointerEvent) =>
      player.seek(stripXToTime(begin + clientX - now, markers))
    const end = () => {
      setMoving(false)
      currentTarget.removeEventListener('pointermove', move)
      currentTarget.removeEventListener('pointerup', end)
      currentTarget.removeEventListener('pointercancel', end)
    }
    currentTarget.addEventListener('pointermove', move)
    currentTarget.addEventListener('pointerup', end)
    currentTarget.addEventListener('pointercancel', end)
  }
  return { isDragging, scrub }
}

const focusChip = (row: HTMLElement | null, index: number) =>
  row?.querySelector<HTMLElement>(`[data-word-chip="${index}"]`)?.focus({ preventScroll: true })

/** The words of the film in one row, which moves under a playhead that stands still. */
export function WordStrip(props: Props) {
  const { data, player, peaks, chosen, onChoose, writing, onWriting, onWrite, onRemove, isCensoring, onDragging } =
    props
  const { words, splitPointIndices, censoredWordIndices, captionOffset } = data
  const { t } = useTranslation('glinto')
  const row = useRef<HTMLDivElement>(null)
  const strip = useMemo(() => layOutStrip(words, splitPointIndices, widthOfChip), [words, splitPointIndices])
  const bleeped = useMemo(() => new Set(censoredWordIndices), [censoredWordIndices])
  const { markers } = strip
  // Both change seldom while the film plays.
  const place = usePart(player.time, (time) => Math.round(timeToStripX(time, markers) / spare) * spare)
  const current = usePart(player.time, (time) => lastBegun(words, time + captionOffset / 1000))
  useEffect(() => {
    const move = () => {
      const x = timeToStripX(player.time.get(), markers)
      if (row.current) row.current.style.transform = `translateX(${-x}px)`
    }
    move()
    return player.time.subscribe(move)
  }, [player, markers])
  useEffect(() => {
    // Whoever goes from word to word by keys stays in the row.
    if (chosen !== undefined && document.activeElement?.matches('[data-word-chip]')) focusChip(row.current, chosen)
  }, [chosen, place])
  useEffect(() => {
    const words = row.current
    if (writing === undefined) return undefined
    // Whoever has written a word goes on from there.
    return () => {
      if (!document.activeElement?.matches('button, input')) focusChip(words, writing)
    }
  }, [writing])

  const reach = Math.max(window.innerWidth / 2, 400) + spare
  const seen = strip.chips.filter(({ left, width }) => left + width > place - reach && left < place + reach)
  const focused = chosen ?? Math.max(0, current)

  const indexOf = (target: EventTarget) => {
    const chip = target instanceof Element ? target.closest<HTMLElement>('[data-word-chip]') : null
    return chip ? Number(chip.dataset.wordChip) : undefined
  }
  const pressed = useRef<number>(undefined)
  const press = (event: MouseEvent) => {
    // The first press has moved the strip, so the second one may meet another word.
    if (event.detail === 2 && !isCensoring) return onWriting(pressed.current)
    const index = indexOf(event.target)
    pressed.current = index
    if (index !== undefined) onChoose(index)
  }
  const pressKey = (event: KeyboardEvent) => {
    const index = indexOf(event.target)
    if (index === undefined) return
    const step = steps[event.key]
    if (step && !isCensoring) onChoose(Math.min(words.length - 1, Math.max(0, index + step)))
    else if (event.key === 'Enter' && !isCensoring) onWriting(index)
    else if ((event.key === 'Delete' || event.key === 'Backspace') && !isCensoring) onRemove(index)
    else return
    event.preventDefault()
    event.stopPropagation()
  }
  const { isDragging, scrub } = useScrubbing(player, markers, onDragging)
  const written = writing === undefined ? undefined : strip.chips[writing]
  return (
    <div
      dir="ltr"
      data-word-row
      role="toolbar"
      tabIndex={-1}
      aria-label={t('captions.words', 'Words of the video')}
      onPointerDown={scrub}
      onClick={press}
      onKeyDown={pressKey}
      className={classes(
        'relative h-22 touch-none overflow-hidden select-none',
        isDragging ? 'cursor-grabbing' : 'cursor-grab',
      )}
    >
      <span aria-hidden className="pointer-events-none absolute inset-y-0 left-1/2 w-px bg-primary" />
      <div ref={row} className="absolute inset-y-0 left-1/2">
        {strip.breaks.map((left) => (
          <span key={left} aria-hidden style={{ left }} className="absolute top-2 h-9 w-px bg-border" />
        ))}
        {seen.map((chip) => (
          <Chip
            key={chip.index}
            {...chip}
            text={words[chip.index]?.text ?? ''}
            isCurrent={chip.index === current}
            isChosen={chip.index === chosen}
            isBleeped={bleeped.has(chip.index)}
            isFirst={chip.index === focused}
          />
        ))}
        {written && writing !== undefined && (
          <WordField
            key={writing}
            place={written}
            word={words[writing]?.text ?? ''}
            onWritten={(text) => {
              onWrite(writing, text)
              onWriting(undefined)
            }}
          />
        )}
        {peaks && <StripWave peaks={peaks} markers={markers} from={place - reach} width={2 * reach} />}
      </div>
      {/* Below the words, which can be pressed under the playhead, too. */}
      <span
        data-word-gripper
        aria-hidden
        className="absolute bottom-1 left-1/2 h-7 w-3 -translate-x-1/2 cursor-grab rounded-full border border-primary bg-card"
      />
      {isCensoring && words.length > 0 && (
        <VolumeX size={14} aria-hidden className="absolute end-2 bottom-2 text-muted-foreground" />
      )}
    </div>
  )
}
