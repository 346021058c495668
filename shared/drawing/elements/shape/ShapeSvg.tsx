import type { ReactNode } from 'react'

type Props = { width: number; height: number; defs?: string; children: ReactNode }

/** An element's own drawing, one unit a pixel of its box; lines may reach beyond the box. */
export function ShapeSvg({ width, height, defs, children }: Props) {
  return (
    <svg
      viewBox={`0 0 ${width} ${height}`}
      preserveAspectRatio="none"
      aria-hidden="true"
      className="shape-drawing pointer-events-none absolute inset-0 block size-full overflow-visible"
    >
      {defs && <defs dangerouslySetInnerHTML={{ __html: defs }} />}
      {children}
    </svg>
  )
}
