import type { Json } from '~/packages/db/database.types'

/** What a paper says below the name of a line: also what was taken off it, so that price and amount agree. */
export const lineWords = (description: string, discount: Json | undefined): string =>
  [description, Number(discount ?? 0) > 0 ? `${Number(discount)}% discount` : ''].filter(Boolean).join(', ')
