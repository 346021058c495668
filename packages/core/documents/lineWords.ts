import type { Translate } from '~/packages/core/translations'
import type { Json } from '~/packages/db/database.types'

type Line = { [field: string]: Json | undefined }

/** What a paper says below the name of a line, so that price and amount agree: its price as it was typed, where that has tax in it, and
 *  what was taken off. */
export function lineWords(
  description: string,
  { price_with_tax, discount_pct }: Line,
  write: (amount: number) => string,
  t: Translate,
): string {
  const [price, discount] = [Number(price_with_tax ?? 0), Number(discount_pct ?? 0)]
  return [
    description,
    price > 0 && t('letters:line.withTax', '{{price}} with tax', { price: write(price) }),
    discount > 0 && t('letters:line.discount', '{{discount}}% discount', { discount }),
  ]
    .filter(Boolean)
    .join(' · ')
}
