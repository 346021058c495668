import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeLength } from './typedTimes'

/** Writes seconds as "8h 30m". */
export function useLength() {
  const { t } = useTranslation('time')
  return (seconds: number) => writeLength(t, seconds)
}
