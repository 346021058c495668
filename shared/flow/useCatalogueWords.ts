import { useTranslation } from '~/packages/core/languages/useTranslation'

/** "A deal’s stage changes" becomes "a_deal_s_stage_changes". */
const keyOf = (english: string) =>
  english
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^_|_$/g, '')

/** The words of the catalogue, which the server knows in English, in the language of the person. */
export function useCatalogueWords(): (english: string) => string {
  const { t } = useTranslation('automations')
  // Names such as {{deal.name}} are for the automation.
  const interpolation = { prefix: '<', suffix: '>' }
  return (english) => t(`words.${keyOf(english)}`, { defaultValue: english, interpolation })
}
