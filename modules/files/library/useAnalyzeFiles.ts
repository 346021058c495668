import { useNavigate } from 'react-router'
import { useAnalysis } from '~/modules/files/services/analysis/useAnalysis'
import { reviewAddress } from '~/modules/files/services/libraryFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'

/** Has chosen files looked at by AI, whose suggestions then wait to be decided. */
export function useAnalyzeFiles() {
  const { t } = useTranslation('files')
  const navigate = useNavigate()
  const { analyzeSelectedAssets } = useAnalysis()
  return (ids: string[]) => {
    analyzeSelectedAssets(ids)
    showToast({
      title: t('analysisStarted', 'The analysis has started'),
      action: { label: t('analysisSeen', 'See it'), onClick: () => void navigate(reviewAddress('suggestions')) },
    })
  }
}
