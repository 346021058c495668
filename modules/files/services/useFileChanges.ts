/*
 * Sets up the shared record changes for the two tables of the library, assets and folders. Each
 * hook names the table, the cached lists that show its records and the words for messages. For
 * files, deleting and moving are built on top as ordinary changes of a field, sent for all ids in
 * one go.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Database } from '~/packages/db/database.types'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { folderQueries } from './foldersData'

/**
 * Names of the cached queries in which a file can appear. A new query that lists files belongs
 * here too, or useRecordChanges does not hear of it.
 */
export const fileQueries = [
  'library-files',
  'library-file',
  'collections',
  'collection-files',
  'asset-counts',
  'home-assets',
  'dam-dashboard',
  'missing-metadata-assets',
  'lifecycle-review-items',
]

type Tables = Database['public']['Tables']

/** Changing, moving and deleting files, each with a way back. */
export function useFileChanges() {
  const { t } = useTranslation('files')
  const { update, change } = useRecordChanges<Tables['assets']['Row']>({
    kind: 'file',
    table: 'assets',
    lists: fileQueries,
    // Designs among the files are projects, too.
    followers: ['projects-paginated'],
    nameOf: ({ name }) => name,
    words: {
      notCreated: t('notCreated', 'The file could not be added'),
      // A function, because the count that picks singular or plural is known only when something
      // is deleted.
      deleted: (count) =>
        t('deleted', {
          defaultValue_one: 'File moved to trash',
          defaultValue_other: '{{count}} files moved to trash',
          count,
        }),
    },
  })
  return {
    update,
    change,
    // Deleting sets the state to 'deleted' and leaves the record in place. Three ids make three
    // changes in a single mutation, under the title '3 files moved to trash'.
    remove: (ids: string[]) =>
      change.mutate({
        changes: ids.map((id) => ({ id, state: 'deleted' })),
        title: t('deleted', {
          defaultValue_one: 'File moved to trash',
          defaultValue_other: '{{count}} files moved to trash',
          count: ids.length,
        }),
      }),
    // A folder_id of null takes the files out of their folder.
    move: (ids: string[], folder_id: string | null) =>
      change.mutate({
        changes: ids.map((id) => ({ id, folder_id })),
        title: t('moved', {
          defaultValue_one: 'File moved',
          defaultValue_other: '{{count}} files moved',
          count: ids.length,
        }),
      }),
  }
}

/** Renaming, colouring, moving and deleting folders. */
export function useFolderChanges() {
  const { t } = useTranslation('files')
  // The file list is named along with the folder queries, as a change to a folder can also touch
  // the files shown.
  return useRecordChanges<Tables['folders']['Row']>({
    kind: 'folder',
    table: 'folders',
    lists: [...folderQueries, 'library-files'],
    followers: ['projects-paginated'],
    nameOf: ({ name }) => name,
    hasBin: true,
    words: {
      notCreated: t('folderNotCreated', 'The folder could not be created'),
      deleted: (count) =>
        t('folderDeleted', {
          defaultValue_one: 'Folder moved to trash',
          defaultValue_other: '{{count}} folders moved to trash',
          count,
        }),
    },
  })
}
