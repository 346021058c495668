/*
 * Reads a workspace's tags and changes those of files, both through one backend function told
 * apart by its operation. A change answers with the ids it touched; these decide whether a message
 * appears and which files its undo restores.
 */
import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import type { LibraryFile } from './libraryFile'
import { fileQueries, useFileChanges } from './useFileChanges'

/** The words that a workspace has for its files, from A to Z. */
export const tagsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-tags', workspaceId],
    queryFn: () => callFunction('dam-tag-operations', { operation: 'list', workspace_id: workspaceId }, 'tags'),
    staleTime: 60_000,
  })

export type TagChange = { add: string[]; remove: string[] }

/** Adds tags to some files and takes others away, with a way back. */
export function useTagging(files: LibraryFile[]) {
  const { t } = useTranslation('files')
  const queryClient = useQueryClient()
  const { change } = useFileChanges()
  return useMutation({
    mutationFn: async (wanted: TagChange) => {
      // An empty selection ends here without a call. The first file's workspace stands for all, so
      // the files must share one.
      const [first] = files
      if (!first) return []
      const asset_ids = files.map(({ id }) => id)
      const wish = { operation: 'apply', workspace_id: first.workspace_id, asset_ids, ...wanted }
      return (await callFunction('dam-tag-operations', wish, 'files')).map(({ id }) => id)
    },
    onSuccess: (changed) => {
      // Comes before the check for an empty answer, so the lists are refreshed even when no file
      // changed.
      for (const list of [...fileQueries, 'workspace-tags']) void queryClient.invalidateQueries({ queryKey: [list] })
      if (changed.length === 0) return
      // Keeps the tags held in `files` for the ids that came back: if two of three changed, undo
      // writes those two and leaves the third alone.
      const before = files.filter(({ id }) => changed.includes(id)).map(({ id, tags }) => ({ id, tags }))
      showToast({
        title: t('tagsChanged', {
          defaultValue_one: 'Tags of {{count}} file changed',
          defaultValue_other: 'Tags of {{count}} files changed',
          count: changed.length,
        }),
        action: { label: t('common:undo', 'Undo'), onClick: () => change.mutate({ changes: before }) },
      })
    },
    meta: { failureTitle: t('tagsNotChanged', 'The tags could not be changed') },
  })
}
