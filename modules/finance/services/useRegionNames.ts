import { useTranslation } from '~/packages/core/languages/useTranslation'
import { taxRegionKeys, type TaxRegion } from './taxRegions'

/** The regions to choose from, as their own country calls them in the language of the person. */
export function useRegionNames(): { value: TaxRegion; label: string }[] {
  const { t, i18n } = useTranslation('finance')
  const names = new Intl.DisplayNames([i18n.language], { type: 'region' })
  const countries = taxRegionKeys
    .filter((value) => value !== 'INTL')
    .map((value) => ({ value, label: names.of(value) ?? value }))
    .toSorted((one, other) => one.label.localeCompare(other.label, i18n.language))
  return [...countries, { value: 'INTL', label: t('otherRegion', 'Another country') }]
}
