import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

const plain = (words: string) => words.toLowerCase().replace(/[\s_-]/g, '')

/** What is called so in a file: by its own name, in English or in the language of whoever reads. */
export const namedIn = (names: Record<string, Text>, words: string): string | undefined =>
  Object.entries(names).find(([name, { key, english }]) =>
    [name, english, translations.t(key, english)].some((one) => plain(one) === plain(words)),
  )?.[0]
