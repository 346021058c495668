import { type Recording, recordingAiStatus } from '~/modules/recordings/services/recordings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

const tones = { warning: 'amber', info: 'blue', success: 'green', muted: 'neutral' } as const

type Props = { recording: Partial<Pick<Recording, 'status' | 'summary' | 'transcript'>> }

/** How far the texts of a recording are. */
export function AiStatusBadge({ recording }: Props) {
  const { t } = useTranslation('social')
  const words: Record<string, string> = {
    aiStatusProcessing: t('aiStatusProcessing', 'Processing'),
    aiStatusTranscribed: t('aiStatusTranscribed', 'Transcribed'),
    aiStatusNeedsReview: t('aiStatusNeedsReview', 'Needs review'),
    aiStatusShared: t('aiStatusShared', 'Shared'),
    aiStatusSummaryReady: t('aiStatusSummaryReady', 'Summary ready'),
    aiStatusNotProcessed: t('aiStatusNotProcessed', 'Not processed'),
  }
  const { key, english, tone } = recordingAiStatus(recording)
  return <StatusBadge status={key} label={words[key] ?? english} variant={tones[tone]} />
}
