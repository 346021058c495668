import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeLength } from './typedTimes'

/** Writes seconds as "8h 30m". */
export function useLength() {
  const { i18n } = useTranslation()
  return (seconds: number) => writeLength(i18n.language, seconds)
}
