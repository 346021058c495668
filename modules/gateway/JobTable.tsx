import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeUnit } from '~/packages/core/languages/writeUnit'
import { DataTable } from '~/shared/ui/DataTable'
import { Moment } from '~/shared/ui/Moment'
import type { GatewayJob } from './client/gatewayClient'
import { GatewayBadge } from './GatewayBadge'

/** What the gateway was asked for, without what was said. */
export function JobTable({ jobs }: { jobs: GatewayJob[] }) {
  const { t, i18n } = useTranslation('gateway')
  const kinds: Record<string, string | undefined> = {
    chat: t('kinds.chat', 'Chat'),
    knowledge: t('kinds.knowledge', 'Knowledge'),
    embeddings: t('kinds.embeddings', 'Embeddings'),
    speech: t('kinds.speech', 'Speech'),
    transcription: t('kinds.transcription', 'Transcription'),
    batch: t('kinds.batch', 'Batch'),
  }
  const kindOf = ({ job_type }: GatewayJob) => kinds[job_type] ?? job_type
  const secondsOf = ({ created_at, finished_at }: GatewayJob) =>
    finished_at ? (Date.parse(finished_at) - Date.parse(created_at)) / 1000 : undefined
  const writeTime = (job: GatewayJob) => {
    const seconds = secondsOf(job)
    if (seconds === undefined) return ''
    return writeUnit(Math.round(seconds * 10) / 10, 'second', i18n.language)
  }
  return (
    <DataTable
      label={t('jobs.title', 'Jobs')}
      rows={jobs}
      nameOf={kindOf}
      columns={[
        {
          id: 'kind',
          label: t('jobs.kind', 'Service'),
          width: 130,
          sortBy: kindOf,
          cell: (job) => <span className="font-medium">{kindOf(job)}</span>,
        },
        {
          id: 'status',
          label: t('common:statusLabel', 'Status'),
          width: 140,
          stays: true,
          sortBy: ({ status }) => status,
          cell: ({ status }) => <GatewayBadge status={status} />,
        },
        {
          id: 'model',
          label: t('jobs.model', 'Model'),
          width: 150,
          sortBy: ({ model }) => model,
          cell: ({ model }) => model,
        },
        {
          id: 'application',
          label: t('jobs.application', 'Application'),
          width: 140,
          sortBy: ({ service_app_name }) => service_app_name,
          cell: ({ service_app_name }) => service_app_name,
        },
        { id: 'time', label: t('jobs.time', 'Took'), width: 80, isEnd: true, sortBy: secondsOf, cell: writeTime },
        {
          id: 'error',
          label: t('jobs.why', 'Why it failed'),
          width: 200,
          grow: 2,
          cell: ({ error_message }) => error_message,
        },
        {
          id: 'at',
          label: t('jobs.when', 'When'),
          width: 110,
          stays: true,
          sortBy: ({ created_at }) => created_at,
          cell: ({ created_at }) => <Moment value={created_at} />,
        },
      ]}
      listRow={(job) => ({
        title: kindOf(job),
        end: <Moment value={job.created_at} />,
        detail: [job.error_message, job.model, job.service_app_name, writeTime(job)].filter(Boolean).join(' · '),
        badge: <GatewayBadge status={job.status} />,
      })}
    />
  )
}
