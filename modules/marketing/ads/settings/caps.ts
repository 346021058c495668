import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** The most that all ads in a currency may cost a day; undefined where there is no cap. */
export function capOf(caps: Json | undefined, currency: string): number | undefined {
  const cap = jsonObject(caps)[currency]
  return typeof cap === 'number' ? cap : undefined
}
