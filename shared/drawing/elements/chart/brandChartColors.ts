import { contrastOf } from '~/packages/core/brand/brandTheme'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { seenColors } from '~/shared/drawing/elements/seenColors'
import { mixColors } from '~/shared/drawing/paint/colors'
import { chartColors } from './chartConfig'

/** The colours of the brand that are seen on a ground, then paler ones of them, until there are as many as a chart may need. */
export function brandChartColors(brand: string[], ground = '#ffffff'): string[] {
  const seen = seenColors(brand, ground)
  const paler = [0.35, 0.6].flatMap((share) =>
    seen.map((color) => parseCssColor(mixColors(color, ground, share)) ?? color),
  )
  const all = [...seen, ...paler.filter((color) => contrastOf(color, ground) >= 1.2)]
  return all.slice(0, Math.max(seen.length, chartColors.length))
}
