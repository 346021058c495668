import type { Json } from '~/packages/db/database.types'
import { writeMoney } from '~/shared/ui/money'

/** An amount that was told as a number or a text, in the currency told with it. Nothing for none and for zero. */
export function amountOf(amount: Json | undefined, currency: string | undefined, language: string): string | undefined {
  const number = Number(amount ?? 0)
  return number && !Number.isNaN(number) ? writeMoney(number, currency ?? 'USD', language) : undefined
}
