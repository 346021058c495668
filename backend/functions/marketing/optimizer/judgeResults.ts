export type Figures = { impressions: number; clicks: number; spend: number; conversions: number }

/** One thing that a campaign does well or badly: its own figure beside that of others, or of the time before. */
export type Finding = {
  about: 'clicks' | 'price' | 'conversions' | 'tired'
  isGood: boolean
  own: number
  usual: number
}

/** Less than a fifth apart is chance. */
const apart = 0.2
/** With fewer impressions nobody can tell. */
const fewest = 1000

const share = ({ clicks, impressions }: Figures) => clicks / impressions
const price = ({ spend, clicks }: Figures) => spend / clicks
const cost = ({ spend, conversions }: Figures) => spend / conversions

/** What the figures of a campaign say, beside those of others like it and its own from before. Undefined where they are too few. */
export function judgeResults(own: Figures, before: Figures, others: Figures): Finding[] | undefined {
  if (own.impressions < fewest || Math.max(before.impressions, others.impressions) < fewest) return undefined
  const compare = (about: Finding['about'], mine: number, usual: number, isMoreBetter: boolean): Finding[] => {
    const ratio = mine / usual
    if (!(ratio >= 0) || usual === Infinity || Math.abs(Math.log(ratio)) < Math.log(1 + apart)) return []
    return [{ about, isGood: ratio > 1 === isMoreBetter, own: mine, usual }]
  }
  const sold = cost(others)
  const isWithoutAny = own.conversions === 0 && own.spend > 2 * sold
  return [
    ...compare('clicks', share(own), share(others), true),
    ...compare('price', price(own), price(others), false),
    ...(isWithoutAny ? [{ about: 'conversions' as const, isGood: false, own: 0, usual: sold }] : []),
    ...(own.conversions > 0 ? compare('conversions', cost(own), sold, false) : []),
    // That more people click than before is no sign of anything.
    ...(before.impressions >= fewest
      ? compare('tired', share(own), share(before), true).filter(({ isGood }) => !isGood)
      : []),
  ]
}
