import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Download, FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Moment } from '~/shared/ui/Moment'
import { showToast } from '~/shared/ui/showToast'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'
import { SessionReport } from './SessionReport'
import type { Report } from './sessionReports'

type ClinicalEvent = { at: string; text: string }

/** Of a session with a client: its reports, what was noted by hand, and all of it as one file. */
export function SessionSection({ recording, isOwn }: { recording: MeetingRecording; isOwn: boolean }) {
  const { t } = useTranslation('notes')
  const queryClient = useQueryClient()
  const { id, contact_id } = recording
  const reports = (recording.reports ?? []) as Report[]
  const events = (recording.clinical_events ?? []) as ClinicalEvent[]
  const segments = useQuery({
    queryKey: ['notetaker-segments', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('notetaker_recording_segments')
        .select('segment_number, transcript_text, started_at, ended_at')
        .eq('session_id', id)
        .order('segment_number')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
  const generate = useMutation({
    mutationFn: (report_type: Report['report_type']) =>
      callFunction('notetaker-generate-session-report', { session_id: id, report_type }),
    onSuccess: (_, type) =>
      showToast({ title: t('report.made', '{{type}} report generated', { type: type.toUpperCase() }) }),
    onError: (error) => console.warn('Failed to generate report:', error),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['notetaker-recording', id] }),
    meta: { failureTitle: t('report.failed', 'Failed to generate report') },
  })
  const exportSession = async () => {
    const content = {
      session_id: id,
      patient_identifier: contact_id,
      segments: (segments.data ?? []).map((one) => ({
        id: `seg-${one.segment_number}`,
        segmentNumber: one.segment_number,
        patientId: contact_id,
        text: one.transcript_text,
        startedAt: one.started_at,
        endedAt: one.ended_at,
        saved: true,
      })),
      clinical_events: events,
      reports,
      exported_at: new Date().toISOString(),
    }
    const file = new Blob([JSON.stringify(content, null, 2)], { type: 'application/json' })
    await saveBlobToDevice(file, `session_${id}_export.json`)
    showToast({ title: t('sessionExported', 'Session exported') })
  }
  return (
    <section aria-labelledby="session-heading" className="grid gap-4 border-t pt-5">
      <header className="flex flex-wrap items-center gap-2">
        <h2 id="session-heading" className="heading flex-1 text-lg">
          {t('session', 'Session')}
        </h2>
        <Button size="sm" icon={Download} disabled={!segments.data} onClick={exportSession}>
          {t('exportSession', 'Export session')}
        </Button>
        {isOwn && (
          <DropdownMenu
            align="end"
            trigger={
              <Button size="sm" icon={FileText} loading={generate.isPending}>
                {t('report.new', 'New report')}
              </Button>
            }
            entries={[
              { label: t('report.soap', 'SOAP note'), onSelect: () => generate.mutate('soap') },
              { label: t('report.summary', 'Summary'), onSelect: () => generate.mutate('summary') },
              { label: t('report.letter', 'Letter'), onSelect: () => generate.mutate('letter') },
            ]}
          />
        )}
      </header>
      {reports.map((report) => (
        <SessionReport key={report.report_id} recordingId={id} report={report} isOwn={isOwn} />
      ))}
      {events.length > 0 && (
        <ul className="grid gap-1.5 text-sm">
          {events.map((event) => (
            <li key={event.at} className="flex gap-3">
              <span className="tnum shrink-0 text-muted-foreground">
                <Moment value={event.at} />
              </span>
              {event.text}
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
