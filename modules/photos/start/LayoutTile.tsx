import type { PhotoLayout } from '~/modules/photos/document/fields'

/** How the fields of a layout lie, as a small drawing. */
export function LayoutTile({ layout, isSelected }: { layout: PhotoLayout; isSelected: boolean }) {
  return (
    <svg viewBox="0 0 100 100" aria-hidden className="aspect-square w-full">
      {layout.cells.map(({ x, y, w, h }) => {
        const [width, height] = [Math.max(0, w * 100 - 3), Math.max(0, h * 100 - 3)]
        const [left, top] = [x * 100 + 1.5, y * 100 + 1.5]
        return (
          <g key={`${x} ${y}`} className={isSelected ? 'text-primary' : 'text-muted-foreground'}>
            <rect x={left} y={top} width={width} height={height} rx={3} fill="currentColor" opacity={0.2} />
            <g
              transform={`translate(${left + width / 2 - 7} ${top + height / 2 - 7})`}
              fill="none"
              stroke="currentColor"
              opacity={isSelected ? 0.5 : 0.25}
            >
              <rect x={0.5} y={1.5} width={13} height={11} rx={1.5} />
              <circle cx={4} cy={5} r={1.2} />
              <path d="M1 11l4-4 3 3 2-2 3 3" />
            </g>
          </g>
        )
      })}
    </svg>
  )
}
