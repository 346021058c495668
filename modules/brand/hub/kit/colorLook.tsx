/*
 * Gives color tiles their shared classes, their words and their look, with a text color chosen to
 * be readable on the background.
 */
import type { CSSProperties, ReactNode } from 'react'
import { type BrandColor, gradientCss } from '~/packages/core/brand/brandKitEdits'
import { readColor } from '~/packages/core/brand/readColor'
import { readableOn } from '~/packages/core/brand/brandTheme'

/** Rows on narrow pages, tiles where there is room. */
export const tileClass =
  'ring-inset-focus flex h-14 w-full items-center justify-between gap-3 px-4 text-start text-sm lg:h-36 lg:flex-col lg:items-start lg:justify-end lg:gap-0 lg:p-3'

export const TileWords = ({ name, value }: { name: string; value: ReactNode }) => (
  <>
    <span className="max-w-full min-w-0 truncate font-medium">{name}</span>{' '}
    {/* A colour that nobody has named is called by its value. */}
    {value !== name && <bdi className="tnum max-w-full truncate text-xs">{value}</bdi>}
  </>
)

/**
 * Text on a gradient is matched to the stop with the highest position: with stops at 0 and 100,
 * the one at 100 counts. Without stops it is matched to `hex`. A color that cannot be read counts
 * as black.
 */
export function lookOf(color: BrandColor): CSSProperties {
  const hex = readColor(color.hex)?.slice(0, 7) ?? '#000000'
  const last = color.stops?.toSorted((one, other) => one.position - other.position).at(-1)?.color
  const isGradient = color.type === 'gradient'
  return { background: isGradient ? gradientCss(color) : hex, color: readableOn((isGradient && last) || hex) }
}
