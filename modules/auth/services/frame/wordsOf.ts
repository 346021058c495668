import type { Translate } from '~/packages/core/translations'
import type { Text } from '~/packages/core/text'

/** A text of ours in the person's language; what a service said stays as it is. */
export const wordsOf = (t: Translate, told: Text | string, values: Record<string, unknown> = {}): string =>
  typeof told === 'string' ? told : t(told.key, told.english, values)
