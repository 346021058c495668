import type { HorizontalPlace, VerticalPlace } from '~/modules/documents/schema/tables/cellLook'

type Props = { vertical: VerticalPlace; horizontal: HorizontalPlace; size?: number }

const firstLine = { top: 5, middle: 7, bottom: 9 }
const starts = {
  left: () => 5.5,
  center: (length: number) => 10 - length / 2,
  right: (length: number) => 14.5 - length,
}

/** A cell with three lines of text at their place in it. */
export function CellAlignmentIcon({ vertical, horizontal, size = 20 }: Props) {
  return (
    <svg width={size} height={size} viewBox="0 0 20 20" fill="none" stroke="currentColor" aria-hidden>
      <rect x="2.5" y="2.5" width="15" height="15" rx="2" strokeOpacity="0.5" />
      {[9, 6, 8].map((length, index) => {
        const x = starts[horizontal](length)
        const y = firstLine[vertical] + index * 2.5
        return <path key={length} d={`M${x} ${y}h${length}`} strokeWidth="1.2" />
      })}
    </svg>
  )
}
