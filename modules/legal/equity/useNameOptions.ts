import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'

/** For a field in which one of some named kinds is chosen. */
export function useNameOptions() {
  const { t } = useTranslation()
  return {
    optionsOf: (names: Record<string, Text>) =>
      Object.entries(names).map(([value, { key, english }]) => ({ value, label: t(key, english) })),
    /** Other systems may bring kinds of their own. */
    nameOf: (names: Record<string, Text>, value: string | null) => {
      const known = value === null ? undefined : names[value]
      return known ? t(known.key, known.english) : (value ?? '')
    },
  }
}
