/*
 * Shows the board's countdown and opens a menu to start, extend or stop it and to begin a vote.
 * The timer and the vote are read from the design; only the present moment is state here, and what
 * is shown is worked out from these at each render. A read-only design gets the bare countdown
 * without the menu, or nothing while no timer is shown.
 */
import { Plus, RotateCcw, Timer, TimerOff, Vote } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { playTone } from '~/shared/ui/playTone'
import {
  addToTimer,
  type RunningTimer,
  shownAfterEnd,
  startTimer,
  stopTimer,
  useTimer,
  useVote,
  votesEach,
} from './session'
import { TimerRing } from './TimerRing'
import { startVote } from './voting'

/**
 * Lengths offered while no timer is shown. They are in minutes, while startTimer is given seconds,
 * hence the factor of 60 below.
 */
const minutes = [1, 3, 5, 10, 15]

/**
 * Takes milliseconds and rounds up to whole seconds, so 0:00 does not appear while time remains:
 * 61,200 ms become 62 seconds and read 1:02. A negative rest reads 0:00.
 */
const clock = (left: number) => {
  const seconds = Math.max(0, Math.ceil(left / 1000))
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}

/** The present moment, to the second, for as long as a timer is shown. */
function useMoment(timer: RunningTimer | undefined): number {
  const [now, setNow] = useState(Date.now)
  const endsAt = timer?.endsAt
  // The effect hangs on the end time alone. When that changes, the interval and the pending tone
  // are cleared and set up anew, so the tone sounds at the new end and not at the old one.
  useEffect(() => {
    if (!endsAt) return undefined
    const tick = () => setNow(Date.now())
    // No ticking happens without a timer, so the kept moment may be old by now. Without this call
    // the first display would be measured against it until the interval fires.
    tick()
    const ticking = setInterval(tick, 250)
    const left = endsAt - Date.now()
    // Whoever opens the board later only sees that it is over.
    const ringing =
      left > 0
        ? setTimeout(() => playTone(0.5, { type: 'sine', frequencies: [660, 880], duration: 0.6 }), left)
        : undefined
    return () => {
      clearInterval(ticking)
      // If the end had already passed, ringing is undefined and clearTimeout does nothing.
      clearTimeout(ringing)
    }
  }, [endsAt])
  return now
}

/** A time that everybody present sees run out, and the way to a vote. */
export function BoardTimer() {
  const { t, i18n } = useTranslation('editor')
  const { design, hasAccount } = useCanvasEditor()
  const userId = useUserId()
  const kept = useTimer(design)
  const vote = useVote(design)
  const now = useMoment(kept)
  // A timer that has run out still counts for shownAfterEnd milliseconds, which is when "Time is
  // up" can be read. After that it is treated as none, and the menu offers the lengths again.
  const timer = kept && kept.endsAt + shownAfterEnd > now ? kept : undefined
  const left = (timer?.endsAt ?? 0) - now
  const isFinished = !!timer && left <= 0
  const words = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute', unitDisplay: 'long' })
  const entries: MenuEntry[] = [
    { heading: t('whiteboard.timer', 'Timer') },
    ...(timer
      ? [
          { label: t('whiteboard.oneMore', 'One more minute'), icon: Plus, onSelect: () => addToTimer(design, 60) },
          {
            label: t('whiteboard.again', 'Start again'),
            icon: RotateCcw,
            onSelect: () => startTimer(design, timer.seconds),
          },
          { label: t('whiteboard.stopTimer', 'Stop timer'), icon: TimerOff, onSelect: () => stopTimer(design) },
        ]
      : minutes.map((count) => ({
          label: words.format(count),
          icon: Timer,
          onSelect: () => startTimer(design, count * 60),
        }))),
    'line',
    hasAccount && {
      label: t('whiteboard.startVote', 'Start a vote'),
      text: vote
        ? t('whiteboard.voteRuns', 'A vote is under way')
        : t('whiteboard.votesEach', '{{count}} votes each, given by stamps on notes', { count: votesEach }),
      icon: Vote,
      disabled: !!vote,
      onSelect: () => startVote(design, userId),
    },
  ]
  // Names the button for screen readers only while it shows the bare icon. With a timer the
  // countdown's own text does that, and this stays as the tooltip.
  const label = t('whiteboard.timerAndVote', 'Timer and vote')
  // The ring gets the share of time still left: 45,000 ms of a 60-second timer give 0.75. The
  // clamp holds it at 0 after the end, and at 1 if more is left than the timer's seconds.
  const ring = timer && (
    <>
      <TimerRing
        size={20}
        stroke={3}
        progress={Math.min(1, Math.max(0, left / 1000 / timer.seconds))}
        running={!isFinished}
        finished={isFinished}
      />
      <span role="timer" className={isFinished ? 'tnum text-red-text' : 'tnum'}>
        {isFinished ? t('whiteboard.timeIsUp', 'Time is up') : clock(left)}
      </span>
    </>
  )
  if (design.isReadOnly)
    return ring ? <span className="flex items-center gap-2 px-2 text-sm font-medium">{ring}</span> : null
  return (
    <DropdownMenu
      align="end"
      entries={entries}
      trigger={
        <button
          type="button"
          aria-label={timer ? undefined : label}
          title={label}
          className="touch-target relative flex h-8 min-w-8 items-center justify-center gap-2 rounded-md px-2 text-sm font-medium hover:bg-hover"
        >
          {ring ?? <Timer size={18} aria-hidden />}
        </button>
      }
    />
  )
}
