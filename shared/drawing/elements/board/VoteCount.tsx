/*
 * Counts the members that carry a `voteId` and shows the sum in a badge that hangs 14 pixels out
 * of the bottom right corner.
 */
import type { CanvasElement } from '~/shared/drawing/page/element'

/** The votes on a note, at its corner. */
export function VoteCount({ members = [] }: { members?: CanvasElement[] }) {
  const count = members.filter(({ voteId }) => voteId).length
  // Without votes, or without members, there is no badge rather than a nought.
  if (!count) return null
  return (
    <span
      className="pointer-events-none absolute flex items-center justify-center rounded-full font-semibold tabular-nums shadow-sm"
      style={{
        right: -14,
        bottom: -14,
        minWidth: 34,
        height: 34,
        padding: '0 8px',
        fontFamily: '"Golos Text", sans-serif',
        fontSize: 19,
        background: '#0f172a',
        color: '#fff',
        boxShadow: '0 0 0 2px rgb(255 255 255 / 0.85)',
      }}
    >
      {count}
    </span>
  )
}
