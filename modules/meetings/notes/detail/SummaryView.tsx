/*
 * Draws what came out of one recording: the steps still open, the summary with its mood and
 * points, the headed sections, the meeting chat, the session part and the choice of template. It
 * keeps no state of its own, so each block appears or stays away by what the recording holds at
 * that moment. Picking a template is passed up through onTemplate, and that choice is offered just
 * to the owner of a recording that has text.
 */
import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'
import { SentimentBadge, StageStatusList } from '~/modules/meetings/notes/StatusParts'
import { TemplatePicker } from '~/modules/meetings/notes/TemplatePicker'
import { SessionSection } from './SessionSection'
import { WrittenMeanwhile } from './WrittenMeanwhile'

type Props = { recording: MeetingRecording; isOwn: boolean; onTemplate: (templateId: string) => void }

/** The talk in a few sentences, under the headings of its template. */
export function SummaryView({ recording, isOwn, onTemplate }: Props) {
  const { t } = useTranslation('notes')
  const { summary, processing_status, template_id, is_session } = recording
  // Whatever is not 'complete' counts, so a 'failed' step also keeps the list of steps on the page
  // and the empty state away. With no status at all there are no steps, and this is false.
  const isRunning = Object.values(processing_status ?? {}).some((step) => step !== 'complete')
  // Blank points are dropped here, so that they neither draw an empty bullet nor count as a
  // summary: ['Price agreed', ' '] leaves one point.
  const points = summary?.keyPoints?.filter((point) => point.trim()) ?? []
  // Either a text or one point that is not blank is enough.
  const hasSummary = Boolean(summary?.summary || points.length > 0)
  return (
    <div className="mx-auto grid max-w-read gap-6 px-4 py-6 md:px-6">
      {isRunning && processing_status && <StageStatusList status={processing_status} />}
      {hasSummary && (
        <section aria-label={t('summary', 'Summary')} className="grid gap-3">
          {summary?.sentiment && (
            <span>
              <SentimentBadge sentiment={summary.sentiment} />
            </span>
          )}
          <p dir="auto" className="text-lg wrap-anywhere">
            {summary?.summary}
          </p>
          {points.length > 0 && (
            <ul dir="auto" className="grid list-disc gap-1.5 ps-5 text-base marker:text-subtle-foreground">
              {points.map((point) => (
                <li key={point}>{point}</li>
              ))}
            </ul>
          )}
        </section>
      )}
      {!hasSummary && !isRunning && !is_session && (
        <EmptyState
          size="panel"
          icon={FileText}
          title={t('noSummary', 'There is no summary')}
          text={t('noSummaryWhy', 'It is made from the text of the recording')}
        />
      )}
      {summary?.sections?.map(({ heading, text }) => (
        <section key={heading} dir="auto">
          <h2 className="heading text-lg">{heading}</h2>
          <p className="mt-1 text-base wrap-anywhere whitespace-pre-wrap">{text}</p>
        </section>
      ))}
      <WrittenMeanwhile recording={recording} />
      {is_session && <SessionSection recording={recording} isOwn={isOwn} />}
      {isOwn && (recording.text || recording.edited_text) && (
        <div className="max-w-80 border-t pt-5">
          <TemplatePicker label={t('template.label', 'Kind of notes')} value={template_id} onChange={onTemplate} />
        </div>
      )}
    </div>
  )
}
