import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askZorvex } from '~/modules/finance/services/askZorvex'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { Button } from '~/shared/ui/Button'

const promptFor = (
  count: number,
) => `Generate a brief financial health summary and 3 actionable insights for a business.
        Context: ${count} financial reports on record.
        Format as: 1) Overall health assessment (2 sentences), 2) Three bullet-point insights with specific recommendations.`

/** A short word of the AI on how the company does. */
export function AiAnalysis({ reportCount }: { reportCount: number }) {
  const { t } = useTranslation('reports')
  const generateAiAnalysis = useMutation({
    mutationFn: () => askZorvex(promptFor(reportCount), 300),
    meta: { tellsFailure: true },
  })
  return (
    <PageSection title={t('ai.title', 'AI analysis')}>
      {generateAiAnalysis.data && <p className="mb-3 text-sm whitespace-pre-line">{generateAiAnalysis.data}</p>}
      {generateAiAnalysis.isError && (
        <p role="alert" className="mb-3 text-sm text-red-text">
          {t('ai.unavailable', "We couldn't generate an analysis right now. Please try again later.")}
        </p>
      )}
      {!generateAiAnalysis.data && !generateAiAnalysis.isError && (
        <EmptyLine>{t('ai.text', 'A short assessment with three things to do')}</EmptyLine>
      )}
      <div className="pt-3">
        <Button icon={Sparkles} loading={generateAiAnalysis.isPending} onClick={() => generateAiAnalysis.mutate()}>
          {t('ai.ask', 'Ask AI')}
        </Button>
      </div>
    </PageSection>
  )
}
