import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

/** Without what tells "on hold" from "On-hold". */
export const plainWords = (words: string): string => words.toLowerCase().replace(/[^\p{L}\p{M}\p{N}]/gu, '')

/** What is called so in a file: by its own name, in English or in the language of whoever reads. */
export const namedIn = (names: Record<string, Text>, words: string): string | undefined =>
  Object.entries(names).find(([name, { key, english }]) =>
    [name, english, translations.t(key, english)].some((one) => plainWords(one) === plainWords(words)),
  )?.[0]
