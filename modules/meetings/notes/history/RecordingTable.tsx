import { useQuery } from '@tanstack/react-query'
import { FileText, Library, RotateCw } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { unfinishedStages } from '~/packages/core/meetings/recording'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { clockText } from '~/shared/recording/clockText'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { HoverCard } from '~/shared/ui/HoverCard'
import { Moment } from '~/shared/ui/Moment'
import { recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { type ListedRecording, openPromises } from '~/modules/meetings/notes/recordings'
import { indexedRecordingsQuery } from '~/modules/meetings/notes/recordingsData'
import { RecordingStatusCell, SentimentBadge } from '~/modules/meetings/notes/StatusParts'
import { usePosters } from '~/modules/meetings/notes/usePosters'
import { useCorrectable } from '~/modules/meetings/notes/useCorrectable'
import { useDeletable } from '~/modules/meetings/notes/useDeletable'
import { useRecordingChanges } from '~/modules/meetings/notes/useRecordingChanges'
import { useRecordingTitle } from '~/modules/meetings/notes/useRecordingTitle'
import { RecordingThumbnail } from './RecordingThumbnail'
import { SummaryCard } from './SummaryCard'

const lengthOf = ({ duration_seconds }: ListedRecording) =>
  duration_seconds === null ? '' : clockText(duration_seconds * 1000)

/** Recordings in rows: what they were about, how the talk went, and what is still open. */
export function RecordingTable({ rows, after }: { rows: ListedRecording[]; after: ReactNode }) {
  const { t } = useTranslation('notes')
  const titleOf = useRecordingTitle()
  const isDeletable = useDeletable()
  const stages = useRecorder((recorder) => recorder.stages)
  const { data: indexed = [] } = useQuery(indexedRecordingsQuery(useWorkspaceId()))
  const known = new Set(indexed)
  const correctable = useCorrectable(rows)
  const posterOf = usePosters(rows)
  const { reprocessRecording, isProcessing, deleteRecording } = useRecordingChanges()
  const statusOf = (row: ListedRecording) => (
    <RecordingStatusCell recording={row} stage={isProcessing(row.id) ? 'processing' : stages.get(row.id)} />
  )
  const promisesOf = ({ action_items }: ListedRecording) => {
    const count = openPromises(action_items).length
    return count > 0 && t('openCount', '{{count}} open', { count })
  }
  const linkTo = (row: ListedRecording) => (
    <Link to={recordingAddress(row.id)} className="shrink-0 font-medium">
      {titleOf(row)}
    </Link>
  )
  const columns: TableColumn<ListedRecording>[] = [
    {
      id: 'title',
      label: t('recording', 'Recording'),
      width: 260,
      grow: 4,
      cell: (row) => {
        return (
          <span className="flex items-center gap-2">
            <RecordingThumbnail recording={row} poster={posterOf(row)} size="h-6 w-9" />
            {row.summary?.summary ? (
              <HoverCard trigger={linkTo(row)}>
                <SummaryCard summary={row.summary} actionItemCount={openPromises(row.action_items).length} />
              </HoverCard>
            ) : (
              linkTo(row)
            )}
            {known.has(row.id) && (
              <Library
                size={14}
                className="shrink-0 text-subtle-foreground"
                aria-label={t('inKnowledge', 'In the knowledge base')}
              />
            )}
            <span className="min-w-0 truncate text-muted-foreground">{row.summary?.summary}</span>
          </span>
        )
      },
    },
    { id: 'status', label: t('state', 'Status'), width: 172, grow: 0, cell: statusOf, stays: true },
    { id: 'promises', label: t('promises', 'Promises'), width: 90, grow: 0, cell: promisesOf },
    {
      id: 'mood',
      label: t('mood', 'Mood'),
      width: 110,
      grow: 0,
      cell: ({ summary }) => summary?.sentiment && <SentimentBadge sentiment={summary.sentiment} />,
    },
    { id: 'owner', label: t('owner', 'Recorded by'), width: 150, grow: 0, cell: (row) => <Person id={row.user_id} /> },
    { id: 'length', label: t('length', 'Length'), width: 80, grow: 0, isEnd: true, cell: lengthOf },
    { id: 'date', label: t('date', 'Date'), width: 110, grow: 0, cell: (row) => <Moment value={row.created_at} /> },
  ]
  return (
    <DataTable
      label={t('recordings', 'Recordings')}
      rows={rows}
      columns={columns}
      nameOf={titleOf}
      after={after}
      menuOf={(row) => [
        {
          label: t('tab.transcript', 'Transcript'),
          icon: FileText,
          href: `${recordingAddress(row.id)}?tab=transcript`,
        },
        correctable.has(row.id) &&
          unfinishedStages(row.processing_status).length > 0 &&
          !row.skipped_reason && {
            label: t('runAgain', 'Run again'),
            icon: RotateCw,
            onSelect: () => reprocessRecording(row),
          },
        'line',
        isDeletable(row) && {
          label: t('delete.action', 'Delete'),
          danger: true,
          onSelect: () => void deleteRecording({ id: row.id, title: titleOf(row) }),
        },
      ]}
      listRow={(row) => {
        return {
          href: recordingAddress(row.id),
          mark: <RecordingThumbnail recording={row} poster={posterOf(row)} size="size-9" />,
          title: titleOf(row),
          end: lengthOf(row),
          detail: (
            <>
              <Moment value={row.created_at} /> {promisesOf(row) && <>· {promisesOf(row)}</>}
            </>
          ),
          badge: statusOf(row),
        }
      }}
    />
  )
}
