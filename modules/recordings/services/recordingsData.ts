/*
 * Reads recordings and their folders with react-query and holds the changes that can be made to
 * them. The reads are plain query options, one for the library, one for the folders and one for a
 * single recording, and useRecordingChanges returns the writes. Both sides meet in the query keys:
 * once a write has settled, whatever begins with one of the two names in `lists` is fetched again.
 * Deleting goes through a question first, and the mutation behind it starts only on a yes.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery, backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { Recording } from './recordings'

type Tables = Database['public']['Tables']
export type RecordingFolder = Pick<Tables['social_recording_folders']['Row'], 'id' | 'name' | 'color'>

/** Without the words and their times, which are long. */
const listed =
  'id, workspace_id, title, url, poster_url, storage_path, creator_id, visibility, folder_id, created_at, duration_seconds, view_count, status, problem, summary, clips'

/**
 * The long texts stay out of the list, and `has_transcript` stands in for them, so a row can still
 * tell whether there is a transcript.
 */
export type ListedRecording = Omit<
  Recording,
  'transcript' | 'transcript_words' | 'pieces' | 'is_linked' | 'is_active' | 'expires_at' | 'has_password'
> & {
  has_transcript: boolean
}

/** All that the person may see in the workspace, the newest first. */
export const libraryQuery = (workspaceId: string) => ({
  ...allRowsQuery(['social-recordings', workspaceId], () =>
    backendClient
      .from('social_recordings')
      .select(`${listed}, has_transcript`)
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .order('id'),
  ),
  // The cast is not checked against the columns, so `listed` and ListedRecording have to be
  // changed together.
  select: (rows: object[]) => rows as unknown as ListedRecording[],
})

/**
 * Sorted by name and cut at 500: folders past that number do not appear.
 */
export const foldersQuery = (workspaceId: string) =>
  backendQuery(['social-recording-folders', workspaceId], () =>
    backendClient
      .from('social_recording_folders')
      .select('id, name, color')
      .eq('workspace_id', workspaceId)
      .order('name')
      .limit(500),
  )

/** While words are written down it is asked again, also after a reload. */
export const recordingQuery = (id: string) => ({
  ...backendQuery(['social-recordings', 'one', id], () =>
    backendClient.from('social_recordings').select('*').eq('id', id).limit(1),
  ),
  // The answer is a list of at most one row. An empty one becomes null, which tells "no such
  // recording" apart from the undefined of a query that is still loading.
  select: ([row]: object[]) => (row as unknown as Recording | undefined) ?? null,
  // This sees the cached rows as they were before `select`, hence the [0]. A status of
  // 'processing' gives 3000, a new request every three seconds; another status, or no data yet,
  // gives false and no polling.
  refetchInterval: (query: { state: { data?: { status: string | null }[] } }) =>
    query.state.data?.[0]?.status === 'processing' && 3000,
})

/**
 * Keys match by their beginning, so 'social-recordings' covers the library of a workspace as well
 * as ['social-recordings', 'one', id].
 */
const lists = ['social-recordings', 'social-recording-folders']

export function useRecordingChanges() {
  const { t } = useTranslation('social')
  const queryClient = useQueryClient()
  // Runs after failures too, so the screen returns to what is stored. As the promise is returned,
  // a mutation counts as finished only when the active queries have been fetched again.
  const onSettled = () => Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const meta = { failureTitle: t('failedToSave', 'Failed to save') }
  const change = useMutation({
    // The id is split off, so it picks the row and is not among the written columns.
    mutationFn: ({ id, ...changes }: Partial<Recording> & { id: string }) =>
      changeRow('social_recordings', id, changes as Tables['social_recordings']['Update']),
    onSettled,
    meta,
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('social_recordings', id),
    onSettled,
    meta,
  })
  const removeFolder = useMutation({
    mutationFn: (id: string) => deleteRow('social_recording_folders', id),
    onSuccess: () => showToast({ title: t('folderDeleted', 'Folder deleted') }),
    onSettled,
    meta,
  })
  return {
    change,
    saveFolder: useMutation({
      // With an id this renames or recolours that folder and `workspaceId` goes unused; without
      // one it creates a folder in that workspace.
      mutationFn: async ({
        id,
        workspaceId,
        name,
        color,
      }: {
        id?: string
        workspaceId: string
        name: string
        color: string | null
      }) => {
        if (id) return changeRow('social_recording_folders', id, { name, color })
        const folder = { workspace_id: workspaceId, name, color }
        // Without throwOnError a failed insert would resolve like a good one, and the toast for a
        // created folder would appear.
        await backendClient.from('social_recording_folders').insert(folder).select('id').single().throwOnError()
      },
      onSuccess: (_, { id }) =>
        showToast({ title: id ? t('folderUpdated', 'Folder updated') : t('folderCreated', 'Folder created') }),
      onSettled,
      meta,
    }),
    // Resolves to false when the person declines and to true once the folder is gone. A failed
    // deletion rejects, so the caller never gets true for it.
    async askToDeleteFolder({ id, name }: RecordingFolder): Promise<boolean> {
      const isAgreed = await askToConfirm({
        title: t('deleteFolderNamed', 'Delete "{{name}}"?', { name }),
        text: t('confirmDeleteFolder', 'Delete this folder? Recordings inside will be unfiled.'),
        action: t('delete', 'Delete'),
      })
      if (isAgreed) await removeFolder.mutateAsync(id)
      return isAgreed
    },
    async askToDelete({ id, title }: Pick<Recording, 'id' | 'title'>): Promise<boolean> {
      const isAgreed = await askToConfirm({
        title: t('deleteRecording', 'Delete "{{title}}"?', { title }),
        text: t('deleteRecordingText', 'The video and all comments on it go, and its link ends.'),
        action: t('delete', 'Delete'),
      })
      if (isAgreed) await remove.mutateAsync(id)
      return isAgreed
    },
    writeDown: useMutation({
      // If the row fetched afterwards says 'processing', recordingQuery begins to poll by itself.
      mutationFn: async (id: string) => {
        await backendClient.rpc('write_down_film', { p_recording_id: id }).throwOnError()
      },
      onSettled,
      meta: { failureTitle: t('notWrittenDown', 'The speech could not be turned into text') },
    }),
  }
}
