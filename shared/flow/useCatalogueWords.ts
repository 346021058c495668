import { wordKey } from '~/packages/core/automations/wordKey'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** The words of the catalogue, which the server knows in English, in the language of the person. */
export function useCatalogueWords(): (english: string) => string {
  const { t } = useTranslation('automations')
  // Names such as {{deal.name}} are for the automation.
  const interpolation = { prefix: '<', suffix: '>' }
  return (english) => t(`words.${wordKey(english)}`, { defaultValue: english, interpolation })
}
