import { type BrandChange, colorKey, familyKey } from '~/packages/core/brand/brandUses'

/** A change in the brand that designs may follow: colours and families by what they were, a text by its id. */
export type BrandChangePropagation = BrandChange & { assetName: string; assetId?: string }

/** One that designs were not to follow yet. */
export type Postponed = { id: string; change: BrandChangePropagation }

function followOn(next: Record<string, string> = {}, earlier: [string, string][], keyOf: (value: string) => string) {
  const known = new Map(Object.entries(next).map(([from, to]) => [keyOf(from), to]))
  const left = earlier.flatMap(([from, to]) => {
    const last = known.get(keyOf(to))
    return last && !known.has(keyOf(from)) && keyOf(last) !== keyOf(from) ? [[from, last] as const] : []
  })
  return { ...Object.fromEntries(left), ...next }
}

const valuesOf = ({ colors = {}, fonts = {}, texts = {} }: BrandChange) => [colors, fonts, texts]

/**
 * A change together with earlier ones that designs did not follow: what still looks as before those becomes what it is now.
 * `answered` are those of which nothing is left to ask afterwards.
 */
export function withEarlier(change: BrandChangePropagation, postponed: Postponed[]) {
  const before = (kind: 'colors' | 'fonts') => postponed.flatMap((one) => Object.entries(one.change[kind] ?? {}))
  const whole: BrandChangePropagation = {
    ...change,
    colors: followOn(change.colors, before('colors'), colorKey),
    fonts: followOn(change.fonts, before('fonts'), familyKey),
  }
  const isAnswered = ({ change: earlier }: Postponed) =>
    valuesOf(earlier).every((values, kind) => Object.keys(values).every((key) => key in valuesOf(whole)[kind]!))
  return { whole, answered: postponed.filter(isAnswered).map(({ id }) => id) }
}
