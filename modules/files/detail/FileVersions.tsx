/*
 * Lists the stored versions of a file and lets an editor restore one or replace the file. The rows
 * come from the query that `FileSide` runs, while replacing is left to the shared file actions.
 * Restoring writes a version's values back to the file's own row and then invalidates the file
 * queries. No content is copied or uploaded here: the row is only pointed at the object that the
 * version already names.
 */
import { useMutation, useQueryClient, type UseQueryResult } from '@tanstack/react-query'
import { ImageUp, RotateCcw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { assetTypeOf } from '~/packages/core/files/assetTypeOf'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { Person } from '~/shared/people/Person'
import { changeRow } from '~/shared/records/changeRow'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import type { AssetVersion } from './fileData'
import type { FileActions } from './useFileActions'

type Props = { file: LibraryFile; query: UseQueryResult<AssetVersion[]>; canEdit: boolean; actions: FileActions }

/** What the file held, the newest first. An earlier one can be brought back, and the present one stays among them. */
export function FileVersions({ file, query, canEdit, actions }: Props) {
  const { t, i18n } = useTranslation('files')
  const queryClient = useQueryClient()
  // The key of the content that the file has now; comparing it with each version finds the current
  // one.
  const { storageKey } = storedFile(file)
  const bringBack = useMutation({
    // Size, checksum, metadata, type and address go into one change, so the row does not describe
    // one version while pointing to another.
    mutationFn: async ({ storage_key, size, checksum, metadata }: AssetVersion) => {
      // A version has no asset type of its own, so it is worked out from the MIME type in its
      // metadata. Without one, `assetTypeOf` is given an empty string.
      const type = assetTypeOf(storedFile({ metadata }).mimeType ?? '')
      // The address is built from the version's own key: a key `a/b.png` gives
      // `/storage/v1/object/assets/a/b.png`.
      const url = `/storage/v1/object/assets/${storage_key}`
      await changeRow('assets', file.id, { size, checksum, metadata, type, url })
    },
    onSuccess: async () => {
      // Awaiting the refetch keeps the mutation pending, so the restore button goes on loading
      // until the active queries have been read again. Each name is the first part of a key and so
      // matches every query that begins with it.
      await Promise.all(fileQueries.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
    meta: { failureTitle: t('notBroughtBack', 'The version could not be restored') },
  })
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 py-3 md:px-6">
      {canEdit && actions.replace && (
        <Button icon={ImageUp} loading={actions.isReplacing} onClick={actions.replace}>
          {t('replaceFile', 'Replace file')}
        </Button>
      )}
      <QueryView
        query={query}
        size="panel"
        empty={<p className="py-4 text-sm text-subtle-foreground">{t('noVersions', 'No versions yet')}</p>}
      >
        {(versions) => (
          <ol className="mt-2">
            {versions.map((version, index) => {
              // The current version gets a tag and no restore button.
              const isCurrent = version.storage_key === storageKey
              // Numbers are counted from the position, not stored. This relies on the newest-first
              // order of `versionsQuery`: of three versions, index 0 is Version 3 and index 2 is
              // Version 1.
              const name = t('version', 'Version {{number}}', { number: versions.length - index })
              return (
                <li key={version.id} className="flex min-h-11 items-center gap-2 border-b text-sm last:border-0">
                  <span className="min-w-0 flex-1">
                    <span className="flex items-center gap-2 font-medium">
                      {name}
                      {isCurrent && <Tag>{t('current', 'Current')}</Tag>}
                    </span>
                    <span className="tnum text-xs text-muted-foreground">
                      {writeBytes(version.size ?? 0, i18n.language)}
                    </span>
                  </span>
                  <span className="tnum text-muted-foreground">
                    <Day value={version.created_at} />
                  </span>
                  <Person id={version.created_by} isFaceOnly />
                  {canEdit && !isCurrent && (
                    <IconButton
                      icon={RotateCcw}
                      size="sm"
                      label={t('bringBack', 'Restore {{name}}', { name })}
                      loading={bringBack.isPending && bringBack.variables.id === version.id}
                      onClick={() => bringBack.mutate(version)}
                    />
                  )}
                </li>
              )
            })}
          </ol>
        )}
      </QueryView>
    </div>
  )
}
