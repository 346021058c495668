import { useQuery } from '@tanstack/react-query'
import { isId } from '~/packages/core/isId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { Person } from '~/shared/people/Person'
import { ShareDialog } from '~/shared/sharing/ShareDialog'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { QueryView } from '~/shared/ui/QueryView'
import type { DocumentFolder } from '~/modules/knowledge/documents/folders'
import { type FolderEvent, folderActions, folderActivityText } from './folderActivity'
import { accessRoles, useAccess } from './useAccess'

function useFolderActivity(folderId: string) {
  return useQuery({
    queryKey: ['folder-activity', folderId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('activity_log')
        .select('id, action, details, created_at, user_id')
        .eq('details->>folder_id', folderId)
        .in('action', folderActions)
        .order('created_at', { ascending: false })
        .limit(50)
        .abortSignal(signal)
        .throwOnError()
      return data.map((row): FolderEvent => ({ ...row, details: jsonObject(row.details) }))
    },
    enabled: isId(folderId),
    staleTime: 30_000,
  })
}

type Props = { folder: DocumentFolder; onClose: () => void }

/** Shares a folder with people and groups, and tells what happened to it. */
export function FolderAccessDialog({ folder, onClose }: Props) {
  const { t } = useTranslation('kb')
  const access = useAccess(folder.id)
  return (
    <ShareDialog
      title={t('access.shareFolder', 'Share “{{name}}”', { name: folder.name })}
      onClose={onClose}
      isQuiet
      words={access.words}
      grants={access.grants}
      roles={accessRoles}
      busyId={access.busyId}
      onGrant={access.grant}
      onChangeRole={access.changeRole}
      onRemove={access.remove}
      others={
        access.grants.length === 0 ? (
          t('access.openFolder', 'Everybody who works with Knowledge can open it. Share it to choose who can.')
        ) : (
          <span className="flex items-center justify-between gap-3">
            {t('access.administrators', 'Administrators can always open it.')}
            {access.openToAll && (
              <Button size="sm" onClick={() => access.openToAll?.()}>
                {t('access.openToAll', 'Open it to everybody')}
              </Button>
            )}
          </span>
        )
      }
      tabs={[
        {
          value: 'activity',
          label: t('access.activity', 'Activity'),
          content: <FolderActivity folderId={folder.id} />,
        },
      ]}
    />
  )
}

function FolderActivity({ folderId }: { folderId: string }) {
  const { t } = useTranslation('kb')
  const query = useFolderActivity(folderId)
  return (
    <QueryView
      query={query}
      size="panel"
      empty={<p className="text-sm text-muted-foreground">{t('access.quiet', 'Nothing has happened here yet')}</p>}
    >
      {(events) => (
        <ol className="divide-y">
          {events.map((event) => (
            <li key={event.id} className="flex items-center gap-3 py-3 text-sm">
              <Person id={event.user_id} isFaceOnly size={24} />
              <span className="min-w-0 flex-1">{folderActivityText(event, t)}</span>
              <span className="text-xs text-muted-foreground">
                <Day value={event.created_at} />
              </span>
            </li>
          ))}
        </ol>
      )}
    </QueryView>
  )
}
