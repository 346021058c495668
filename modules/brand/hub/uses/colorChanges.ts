import { type BrandChange, colorKey } from '~/packages/core/brand/brandUses'

/** A change in the brand that designs may follow: colours and families by what they were, a text by its id. */
export type BrandChangePropagation = BrandChange & { assetName: string; assetId?: string }

/** What to do with the colours of before: those that have another value by now, as "#33483F". */
export function colorChanges(
  before: { id?: string; hex: string }[],
  after: { id?: string; hex: string }[],
): Record<string, string> {
  const changed = before.flatMap((old, index) => {
    const next = old.id ? after.find(({ id }) => id === old.id) : after[index]
    if (!old.hex || !next?.hex || colorKey(old.hex) === colorKey(next.hex)) return []
    return [[colorKey(old.hex), colorKey(next.hex)] as const]
  })
  return Object.fromEntries(changed)
}
