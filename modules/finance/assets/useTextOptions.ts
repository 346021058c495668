import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'

/** Words to choose from, by what the record keeps. */
export function useTextOptions(texts: Record<string, Text>) {
  const { t } = useTranslation()
  return Object.entries(texts).map(([value, { key, english }]) => ({ value, label: t(key, english) }))
}
