import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDependencyNames } from '~/modules/legal/services/useDependencyNames'

/** "Grants, Holdings": the tables that name a record, in words. */
export function useUsedBy() {
  const { i18n } = useTranslation('equity')
  const nameOf = useDependencyNames()
  return (relations: string[]) =>
    new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format([...new Set(relations.map(nameOf))])
}
