/*
 * Draws a small picture of one line ending: a short stroke running right with the marker from
 * arrowheadMarker at its end, the whole mirrored for the start of a line.
 */
import { arrowheadMarker, type Arrowhead } from '~/shared/drawing/elements/connector/arrowheads'

/** The end of a line as it is drawn, pointing away from the line. */
export function ArrowheadIcon({ kind, isStart }: { kind: Arrowhead; isStart: boolean }) {
  const marker = arrowheadMarker(kind)
  // A filled marker reaches past its reference point by width - refX, so that point moves left by
  // as much and the far edge stays at 21. With width 10 and refX 8 the tip lies at 19.
  const tip = 21 - (marker?.filled ? marker.width - marker.refX : 0)
  return (
    <svg
      viewBox="0 0 24 16"
      width={24}
      height={16}
      className={isStart ? '-scale-x-100' : undefined}
      fill="none"
      stroke="currentColor"
      strokeWidth={1.5}
      aria-hidden="true"
    >
      <path d={`M2 8H${marker?.filled ? tip - marker.covers : tip}`} />
      {marker && (
        <path
          d={marker.path}
          transform={`translate(${tip - marker.refX} ${8 - marker.refY})`}
          fill={marker.filled ? 'currentColor' : 'none'}
          stroke={marker.filled ? 'none' : undefined}
          strokeLinejoin="round"
        />
      )}
    </svg>
  )
}
