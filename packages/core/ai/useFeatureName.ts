import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatAIOperationName } from './aiOperations'
import { featureNames } from './featureNames'

/** What AI did, in the language of the reader. One that is new has a name that follows from its function. */
export function useFeatureName() {
  const { t } = useTranslation('aiSavings')
  return (feature: string) => t(`features.${feature}`, featureNames[feature] ?? formatAIOperationName(feature))
}
