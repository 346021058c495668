import {
  Camera,
  Check,
  Circle,
  CircleCheck,
  LoaderCircle,
  type LucideIcon,
  Mic,
  MonitorUp,
  Upload,
  Video,
  X,
} from 'lucide-react'
import type { PipelineStage } from '~/modules/meetings/services/recorder/recorderState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  type OverallStatus,
  overallStatusOf,
  type ProcessingStatus,
  processingStages,
  type RecordingSummary,
  type StageStatus,
} from '~/packages/core/meetings/recording'
import { classes } from '~/shared/ui/classes'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { asRecordingType, type ListedRecording, type RecordingType, stageLabels, typeLabels } from './recordings'

export const typeIcons: Record<RecordingType, LucideIcon> = {
  audio: Mic,
  screen: MonitorUp,
  screen_camera: Camera,
  meeting: Video,
  meeting_bot: MonitorUp,
  upload: Upload,
}

export function RecordingTypeBadge({ type }: { type: string | null }) {
  const { t } = useTranslation('notes')
  const known = asRecordingType(type)
  const label = typeLabels[known]
  return <StatusBadge status={known} variant="neutral" icon={typeIcons[known]} label={t(label.key, label.english)} />
}

export function OverallStatusBadge({ status }: { status: OverallStatus }) {
  const { t } = useTranslation('notes')
  const looks: Record<OverallStatus, [Tone, string]> = {
    complete: ['green', t('status.complete', 'Complete')],
    processing: ['blue', t('status.processing', 'Processing')],
    partial_failure: ['orange', t('status.partialFailure', 'Partial failure')],
    failed: ['red', t('status.failed', 'Failed')],
    pending: ['neutral', t('status.pending', 'Pending')],
  }
  const [tone, label] = looks[status]
  return <StatusBadge status={status} variant={tone} label={label} />
}

export function PipelineStageBadge({ stage }: { stage: PipelineStage | undefined }) {
  const { t } = useTranslation('notes')
  if (!stage || stage === 'idle') return null
  const looks: Record<Exclude<PipelineStage, 'idle'>, [Tone, string, LucideIcon | undefined]> = {
    saving: ['blue', t('saving', 'Saving…'), LoaderCircle],
    processing: ['blue', t('processing', 'Processing…'), LoaderCircle],
    done: ['green', t('status.complete', 'Complete'), Check],
    error: ['red', t('status.failed', 'Failed'), undefined],
  }
  const [tone, label, icon] = looks[stage]
  return <StatusBadge status={stage} variant={tone} label={label} icon={icon} />
}

type CellProps = {
  recording: Pick<ListedRecording, 'skipped_reason' | 'processing_status'>
  stage: PipelineStage | undefined
}

/** How far a recording is: as this tab knows it, else as it is stored. */
export function RecordingStatusCell({ recording, stage }: CellProps) {
  const { t } = useTranslation('notes')
  if (stage && stage !== 'idle') return <PipelineStageBadge stage={stage} />
  if (recording.skipped_reason)
    return (
      <StatusBadge
        status="skipped"
        variant="neutral"
        label={
          recording.skipped_reason === 'too_short' ? t('tooShort', 'Too short to process') : t('noAudio', 'No audio')
        }
      />
    )
  return <OverallStatusBadge status={overallStatusOf(recording.processing_status)} />
}

const stageIcons: Record<StageStatus, [LucideIcon, string]> = {
  complete: [CircleCheck, 'text-green-text'],
  failed: [X, 'text-red-text'],
  processing: [LoaderCircle, 'animate-spin text-blue-text'],
  pending: [Circle, 'text-subtle-foreground'],
}

/** The steps by which a recording is worked through, and how far each is. */
export function StageStatusList({ status }: { status: ProcessingStatus }) {
  const { t } = useTranslation('notes')
  return (
    <ul className="grid gap-2 text-sm">
      {processingStages.map((stage) => {
        const [Icon, look] = stageIcons[status[stage] ?? 'pending']
        return (
          status[stage] && (
            <li key={stage} className="flex items-center gap-2">
              <Icon size={16} aria-hidden className={classes('shrink-0', look)} />
              {t(stageLabels[stage].key, stageLabels[stage].english)}
            </li>
          )
        )
      })}
    </ul>
  )
}

export function SentimentBadge({ sentiment }: { sentiment: NonNullable<RecordingSummary['sentiment']> }) {
  const { t } = useTranslation('notes')
  const looks = {
    positive: ['green', t('notetaker.insights.sentimentPositive', 'Positive')],
    negative: ['red', t('notetaker.insights.sentimentNegative', 'Negative')],
    neutral: ['neutral', t('notetaker.insights.sentimentNeutral', 'Neutral')],
  } as const
  const [tone, label] = looks[sentiment]
  return <StatusBadge status={sentiment} variant={tone} label={label} />
}
