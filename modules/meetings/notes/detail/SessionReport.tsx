import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Tag } from '~/shared/ui/Tag'
import { Textarea } from '~/shared/ui/Textarea'
import { ReportText, useReportHeadings } from './ReportText'
import { partsOfReport, reportHeadings, type Report, writeReport } from './sessionReports'

type Props = { recordingId: string; report: Report; isOwn: boolean }

/** What came of a session, under the headings of its kind. Whoever held it corrects the words. */
export function SessionReport({ recordingId, report, isOwn }: Props) {
  const { t } = useTranslation('notes')
  const queryClient = useQueryClient()
  const [edited, setEdited] = useState<Record<string, string>>()
  const names = useReportHeadings()
  const correct = useMutation({
    mutationFn: async (p_content: string) => {
      await backendClient
        .rpc('correct_report', { p_id: recordingId, p_report: report.report_id, p_content })
        .throwOnError()
    },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['notetaker-recording', recordingId] })
      setEdited(undefined)
    },
    meta: { failureTitle: t('notCorrected', 'The correction could not be saved') },
  })
  return (
    <article className="grid gap-2 border-s-2 ps-4">
      <p className="flex min-h-6 items-center gap-2 text-xs text-muted-foreground">
        {report.report_type.toUpperCase()} · <Moment value={report.generated_at} />
        {report.is_unedited && <Tag color="amber">{t('report.unedited', 'Unedited: the words of the talk')}</Tag>}
        <span className="flex-1" />
        {isOwn && !edited && (
          <IconButton
            icon={Pencil}
            size="xs"
            label={t('correct', 'Correct what is written')}
            onClick={() => setEdited(Object.fromEntries(partsOfReport(report.content)))}
          />
        )}
      </p>
      {edited ? (
        <>
          {reportHeadings(report).map((heading) => (
            <Textarea
              key={heading}
              label={names[heading] ?? heading}
              value={edited[heading] ?? ''}
              onChange={(text) => setEdited({ ...edited, [heading]: text })}
            />
          ))}
          <div className="flex justify-end gap-2">
            <Button variant="ghost" onClick={() => setEdited(undefined)}>
              {t('common:cancel', 'Cancel')}
            </Button>
            <Button
              variant="primary"
              loading={correct.isPending}
              onClick={() => correct.mutate(writeReport(reportHeadings(report), edited))}
            >
              {t('common:save', 'Save')}
            </Button>
          </div>
        </>
      ) : (
        <ReportText content={report.content} />
      )}
    </article>
  )
}
