import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'

type OwnershipSlice = {
  name: string
  /** In percent. */
  value: number
  /** Any colour of style sheets. */
  color: string
}

type Props = {
  slices: OwnershipSlice[]
  size?: number
  /** The slice that is pointed at, here or in a table beside it. */
  active?: number
  onActive?: (index: number | undefined) => void
}

const turn = 2 * Math.PI
const gap = turn / 180

/** A part of a ring, clockwise from the top. */
function ringPart(from: number, to: number, size: number): string {
  const [inner, outer] = [size * 0.3, size * 0.45]
  const point = (angle: number, radius: number) =>
    `${(size / 2 + radius * Math.sin(angle)).toFixed(2)} ${(size / 2 - radius * Math.cos(angle)).toFixed(2)}`
  const wide = to - from > Math.PI ? 1 : 0
  return `M${point(from, outer)}A${outer} ${outer} 0 ${wide} 1 ${point(to, outer)}L${point(to, inner)}A${inner} ${inner} 0 ${wide} 0 ${point(from, inner)}Z`
}

/** Who owns what, as a ring. What is pointed at stands in its middle, otherwise the largest part. */
export function OwnershipDonut({ slices, size = 140, active, onActive }: Props) {
  const { t } = useTranslation('equity')
  const { formatNumber } = useLocaleFormat()
  const write = (value: number, decimals: number) =>
    formatNumber(value / 100, {
      style: 'percent',
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals,
    })
  const total = slices.reduce((sum, { value }) => sum + value, 0)
  const shown = slices[active ?? 0]
  // Both ends of a whole ring need places of their own, or its hole is gone.
  const room = slices.length > 1 ? gap : 0.002
  const ends = slices.map((_, index) => slices.slice(0, index + 1).reduce((sum, { value }) => sum + value, 0))
  return (
    <figure className="relative m-0 shrink-0" style={{ width: size, height: size }}>
      <svg viewBox={`0 0 ${size} ${size}`} role="img" aria-label={t('ownership', 'Who owns the company')}>
        {slices.map(({ name, value, color }, index) => {
          const end = ((ends[index] ?? 0) / total) * turn
          const start = end - (value / total) * turn
          // Narrow ones keep a hair of their colour.
          const space = Math.min(room, (end - start) / 2)
          return (
            <path
              key={`${index} ${name}`}
              d={ringPart(start + space / 2, end - space / 2, size)}
              fill={color}
              onPointerEnter={() => onActive?.(index)}
              onPointerLeave={() => onActive?.(undefined)}
              className={classes(
                'transition-opacity duration-fast',
                active !== undefined && active !== index && 'opacity-30',
              )}
            >
              <title>{`${name} ${write(value, 2)}`}</title>
            </path>
          )
        })}
      </svg>
      {shown && size >= 200 && (
        <figcaption
          aria-hidden
          className="pointer-events-none absolute inset-[27%] flex flex-col items-center justify-center text-center"
        >
          <span className="heading tnum text-3xl">{write(shown.value, 0)}</span>
          <span className="line-clamp-2 text-xs text-muted-foreground">{shown.name}</span>
        </figcaption>
      )}
    </figure>
  )
}
