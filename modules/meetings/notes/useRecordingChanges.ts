import { type InfiniteData, useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type ProcessingStage, unfinishedStages } from '~/packages/core/meetings/recording'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Json } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'
import type { ListedRecording, MeetingRecording } from './recordings'
import type { HistoryPage, PromisedRecording } from './recordingsData'

/** All queries that show recordings, here and in the knowledge base. */
const lists = [
  'notetaker-recordings',
  'notetaker-recording',
  'notetaker-count',
  'notetaker-indexed',
  'notetaker-promises',
  'notetaker-latest',
  'notetaker-metrics',
  'notetaker-hub-ai',
  'knowledge-documents',
  'kb-folder-docs',
]

type ItemChange = { id: string; item: string; changes: Partial<StoredActionItem> }

export function useRecordingChanges() {
  const { t } = useTranslation('notes')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const refresh = () =>
    Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] }))).then(() => undefined)

  const withItem = <Row extends { id: string; action_items: StoredActionItem[] | null }>(
    row: Row,
    { id, item, changes }: ItemChange,
  ): Row =>
    row.id === id
      ? {
          ...row,
          action_items: row.action_items?.map((one) => (one.id === item ? { ...one, ...changes } : one)) ?? null,
        }
      : row
  const showItem = (change: ItemChange) => {
    queryClient.setQueryData<MeetingRecording | null>(
      ['notetaker-recording', change.id],
      (row) => row && withItem(row, change),
    )
    queryClient.setQueriesData<PromisedRecording[]>({ queryKey: ['notetaker-promises'] }, (rows) =>
      rows?.map((row) => withItem(row, change)),
    )
    queryClient.setQueriesData<InfiniteData<HistoryPage>>(
      { queryKey: ['notetaker-recordings'] },
      (found) =>
        found && {
          ...found,
          pages: found.pages.map((page) => ({ ...page, items: page.items.map((row) => withItem(row, change)) })),
        },
    )
  }
  const item = useMutation({
    mutationFn: async ({ id, item: p_item, changes }: ItemChange) => {
      await backendClient.rpc('update_action_item', { p_id: id, p_item, p_changes: changes as Json }).throwOnError()
    },
    onMutate: showItem,
    onSettled: refresh,
    meta: { failureTitle: t('i18n.failedToUpdateTask', 'Failed to update task') },
  })
  const change = useMutation({
    mutationFn: ({ id, changes }: { id: string; changes: { title?: string; template_id?: string } }) =>
      changeRow('notetaker_transcriptions', id, changes),
    onSettled: refresh,
    meta: { failureTitle: t('changeFailed', 'The recording could not be changed') },
  })
  const process = useMutation({
    mutationFn: (asked: { id: string; stages: ProcessingStage[] }) =>
      callFunction('notetaker-process-completed-session', {
        transcription_id: asked.id,
        reprocess_stages: asked.stages,
      }),
    onSettled: refresh,
    meta: { failureTitle: t('reprocessFailed', 'Re-processing failed') },
  })
  const learn = useMutation({
    mutationFn: async ({ id, workspace_id, title }: { id: string; workspace_id: string; title: string }) => {
      await backendClient
        .from('rag_indexed_documents')
        .insert({
          workspace_id,
          entity_type: 'transcription',
          entity_id: id,
          transcription_id: id,
          status: 'processing',
          metadata: { title, transcription_id: id },
        })
        .throwOnError()
    },
    onSuccess: () => showToast({ title: t('knowledge.added', 'Added to the knowledge base') }),
    onSettled: refresh,
    meta: { failureTitle: t('knowledge.failed', 'The recording could not be added') },
  })

  return {
    refresh,
    changeItem: item.mutateAsync,
    change: change.mutateAsync,
    /** Runs the steps again that did not finish, or those that are named. */
    reprocessRecording(
      recording: Pick<ListedRecording, 'id' | 'processing_status'>,
      stages = unfinishedStages(recording.processing_status),
    ): void {
      if (stages.length > 0) process.mutate({ id: recording.id, stages })
    },
    isProcessing: (id: string) => process.isPending && process.variables.id === id,
    /** What was said in it is then found there by whoever may open it. */
    async addToKnowledge(recording: { id: string; workspace_id: string; title: string }): Promise<void> {
      const isAgreed = await askToConfirm({
        title: t('knowledge.title', 'Add “{{title}}” to the knowledge base?', { title: recording.title }),
        text: t(
          'knowledge.text',
          'Everybody who may open this recording then finds what was said in it there, too, and the AI uses it to answer them.',
        ),
        action: t('knowledge.add', 'Add'),
        danger: false,
      })
      if (isAgreed) learn.mutate(recording)
    },
    async deleteRecording({ id, title }: { id: string; title: string }): Promise<void> {
      const isAgreed = await askToConfirm({
        title: t('delete.title', 'Delete “{{title}}”?', { title }),
        text: t(
          'delete.text',
          'Its sound and video, the text with all notes and its place in the knowledge base are deleted, too. This can’t be undone.',
        ),
        action: t('delete.action', 'Delete'),
      })
      if (!isAgreed) return
      try {
        await deleteRow('notetaker_transcriptions', id)
        await navigate(notesAddress)
        showToast({ title: t('notetaker.insights.recordingDeleted', 'Recording deleted') })
        await refresh()
      } catch (error) {
        console.warn('[notes] not deleted:', error)
        showToast({ kind: 'error', title: t('delete.failed', 'The recording could not be deleted') })
      }
    },
  }
}
