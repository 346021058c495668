import type { PointerEvent } from 'react'

type Drag = (event: PointerEvent<SVGElement>) => void
type Props = { x: number; y: number; base: number; cursor: string; onDragStart: Drag; name?: string }

const edge = { stroke: 'rgb(0 0 0 / 40%)', strokeWidth: 1 }
const shadow = { fill: 'rgb(0 0 0 / 35%)' }

/** Fingers need more room than a handle shows. */
function Grip({ x, y, cursor, onDragStart, name }: Omit<Props, 'base'>) {
  return (
    <circle
      cx={x}
      cy={y}
      data-handle={name}
      onPointerDown={onDragStart}
      className="pointer-events-auto touch-none fill-transparent [r:10px] pointer-coarse:[r:22px]"
      style={{ cursor }}
    />
  )
}

export function SquareHandle({ base, ...grip }: Props) {
  const { x, y } = grip
  const half = base + 1
  return (
    <g>
      <rect x={x - half - 1} y={y - half - 1} width={2 * half + 2} height={2 * half + 2} rx={1} {...shadow} />
      <rect x={x - half} y={y - half} width={2 * half} height={2 * half} rx={1} fill="#fff" {...edge} />
      <Grip {...grip} />
    </g>
  )
}

export function DiamondHandle({ base, ...grip }: Props) {
  const { x, y } = grip
  const points = (half: number) => `${x},${y - half} ${x + half},${y} ${x},${y + half} ${x - half},${y}`
  return (
    <g>
      <polygon points={points(base + 2)} {...shadow} />
      <polygon points={points(base + 1)} fill="#fff" {...edge} />
      <Grip {...grip} />
    </g>
  )
}

export function RotateHandle({ x, y, base, onDragStart }: Omit<Props, 'cursor'>) {
  const radius = base + 3
  const arc = radius * 0.45
  const at = (degrees: number) => {
    const angle = (degrees * Math.PI) / 180
    return `${x + Math.cos(angle) * arc} ${y + Math.sin(angle) * arc}`
  }
  return (
    <g>
      <circle cx={x} cy={y} r={radius + 1} {...shadow} />
      <circle cx={x} cy={y} r={radius} fill="#fff" {...edge} />
      <path
        d={`M${at(210)}A${arc} ${arc} 0 1 0 ${at(-30)}`}
        fill="none"
        stroke="#555"
        strokeWidth={1.2}
        strokeLinecap="round"
      />
      <Grip x={x} y={y} cursor="grab" onDragStart={onDragStart} name="rotate" />
    </g>
  )
}
