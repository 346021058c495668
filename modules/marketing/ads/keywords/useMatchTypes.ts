import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MatchType } from './keywords'

/** How closely a search has to fit a keyword. */
export function useMatchTypes(): { value: MatchType; label: string }[] {
  const { t } = useTranslation('ads')
  return [
    { value: 'broad', label: t('match.broad', 'Broad match') },
    { value: 'phrase', label: t('match.phrase', 'Phrase match') },
    { value: 'exact', label: t('match.exact', 'Exact match') },
  ]
}
