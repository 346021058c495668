import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import type { Option } from '~/shared/ui/options'

/** Words to choose from, by what the record keeps. */
export function useTextOptions<Value extends string>(texts: Record<Value, Text>): Option<Value>[] {
  const { t } = useTranslation()
  return (Object.entries(texts) as [Value, Text][]).map(([value, { key, english }]) => ({
    value,
    label: t(key, english),
  }))
}
