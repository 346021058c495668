import { useTranslation } from '~/packages/core/languages/useTranslation'
import { taxRegionKeys, type TaxRegion } from './taxRegions'

/** The regions to choose from, as their own country calls them in the language of the person. */
export function useRegionNames(): { value: TaxRegion; label: string }[] {
  const { t, i18n } = useTranslation('finance')
  const names = new Intl.DisplayNames([i18n.language], { type: 'region' })
  return taxRegionKeys.map((value) => ({
    value,
    label: value === 'INTL' ? t('otherRegion', 'Another country') : (names.of(value) ?? value),
  }))
}
