import { useTranslation } from '~/packages/core/languages/useTranslation'
import { canonicalDealStage, foreignStageName, pipelineStages } from './dealStages'
import { useDealStageMappings } from './useDealStageMappings'

/** How the stage of a deal reads. */
export function useStageName(): (stored: string | null | undefined) => string {
  const { t } = useTranslation('crm')
  const mappings = useDealStageMappings()
  return (stored) => {
    const known = pipelineStages.find((stage) => stage.id === canonicalDealStage(stored, mappings))
    return known ? t(known.label.key, known.label.english) : foreignStageName(stored ?? '')
  }
}
