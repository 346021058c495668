import { readableOn } from '~/packages/core/brand/brandTheme'
import type { DiagramPicture } from './diagramPictures'

export function DiagramPictureView({ picture: { width, height, marks } }: { picture: DiagramPicture }) {
  return (
    <svg viewBox={`0 0 ${width} ${height}`} className="size-full" aria-hidden="true">
      {marks.map(({ d, fill, stroke, opacity, label }, at) => (
        <g key={at}>
          {d && <path d={d} fill={fill ?? 'none'} stroke={stroke} strokeWidth={stroke && 1.5} opacity={opacity} />}
          {label && (
            <text
              x={label.x}
              y={label.y}
              fontSize={label.size}
              fontFamily="sans-serif"
              textAnchor="middle"
              dominantBaseline="central"
              fill={fill ? readableOn(fill) : '#ffffff'}
            >
              {label.words}
            </text>
          )}
        </g>
      ))}
    </svg>
  )
}
