import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { usePart } from '~/shared/editor/observable'

// What all who have a board open share for a while. It lies beside the pages, goes to colleagues with them, and is no step of undo.

export type RunningTimer = { endsAt: number; seconds: number }
export type RunningVote = { id: string; startedBy: string; startedAt: number; votes: number }

export const votesEach = 3
/** A finished timer says so for as long as somebody may just have looked up. */
export const shownAfterEnd = 60_000
/** Whoever began a vote may never come back to end it. */
const longestVote = 24 * 3600_000

/** The timer, unless it ran out long ago. */
export function timerOf({ boardTimer }: DesignMetadata, now = Date.now()): RunningTimer | undefined {
  const timer = boardTimer as RunningTimer | undefined
  return timer && timer.endsAt + shownAfterEnd > now ? timer : undefined
}

export function voteOf({ boardVote }: DesignMetadata): RunningVote | undefined {
  const vote = boardVote as RunningVote | undefined
  return vote && vote.startedAt + longestVote > Date.now() ? vote : undefined
}

const remember = (design: OpenDesign, next: { boardTimer?: RunningTimer; boardVote?: RunningVote }) =>
  design.setMetadata({ ...design.metadata.get(), ...next }, false)

export const startTimer = (design: OpenDesign, seconds: number): void =>
  remember(design, { boardTimer: { seconds, endsAt: Date.now() + seconds * 1000 } })

export function addToTimer(design: OpenDesign, seconds: number): void {
  const timer = timerOf(design.metadata.get())
  if (!timer) return
  const endsAt = Math.max(Date.now(), timer.endsAt) + seconds * 1000
  remember(design, { boardTimer: { endsAt, seconds: timer.seconds + seconds } })
}

export const stopTimer = (design: OpenDesign): void => remember(design, { boardTimer: undefined })

export const useTimer = (design: OpenDesign) => usePart(design.metadata, (metadata) => timerOf(metadata))
export const useVote = (design: OpenDesign) => usePart(design.metadata, voteOf)

export const endVote = (design: OpenDesign): void => remember(design, { boardVote: undefined })
export const beginVote = (design: OpenDesign, startedBy: string): void =>
  remember(design, { boardVote: { id: crypto.randomUUID(), startedBy, startedAt: Date.now(), votes: votesEach } })
