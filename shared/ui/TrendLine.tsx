import { classes } from './classes'

type Props = {
  data: number[]
  width?: number
  height?: number
  /** Without one a rise and a fall have their own. */
  color?: string
  className?: string
}

/** Leaves a pixel free above and below, so that no edge cuts the line. */
export function trendPath(data: number[], width: number, height: number): string {
  const least = Math.min(...data)
  const range = Math.max(...data) - least || 1
  const step = width / Math.max(data.length - 1, 1)
  return data
    .map((value, index) => {
      const x = index * step
      const y = height - ((value - least) / range) * (height - 2) - 1
      return `${index === 0 ? 'M' : 'L'}${x.toFixed(1)} ${y.toFixed(1)}`
    })
    .join(' ')
}

/** Where a figure comes from, as a small line beside it. The figure itself says the rest. */
export function TrendLine({ data, width = 60, height = 20, color, className }: Props) {
  const [first, last] = [data[0], data.at(-1)]
  if (first === undefined || last === undefined) return null
  return (
    <svg
      width={width}
      height={height}
      viewBox={`0 0 ${width} ${height}`}
      aria-hidden
      className={classes(!color && (last >= first ? 'text-chart-2' : 'text-destructive'), className)}
    >
      <path
        d={trendPath(data, width, height)}
        fill="none"
        stroke={color ?? 'currentColor'}
        strokeWidth="1.5"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  )
}
