import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { folderPath, type LibraryFolder } from '~/modules/files/services/folders'
import { FolderColorField } from '~/modules/files/services/FolderColorField'
import { createFolder, folderQueries, foldersQuery } from '~/modules/files/services/foldersData'
import { useFolderChanges } from '~/modules/files/services/useFileChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { lacksGroup, VisibleTo, type Audience } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** The folder to change; without one a new folder is made. */
  folder?: LibraryFolder
  parentId: string | null
  onClose: () => void
}

/** Name and colour of a folder. */
export function FolderDialog({ folder, parentId, onClose }: Props) {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const changes = useFolderChanges()
  const { values, field, check } = useForm(
    {
      name: folder?.name ?? '',
      color: folder?.color ?? null,
      audience: { who: 'everyone', groupIds: [] } as Audience,
    },
    ({ name, audience }) => ({
      name: !name.trim() && t('nameMissing', 'Give the folder a name'),
      audience: lacksGroup(audience) && t('groupMissing', 'Choose at least one group'),
    }),
  )
  const name = field('name')
  const { data: folders = [] } = useQuery(foldersQuery(workspaceId))
  const above = folderPath(folders, parentId ?? undefined)
  const isPersonal = above.some((one) => one.is_personal)
  const limited = above.findLast((one) => one.is_restricted)
  const save = useMutation({
    mutationFn: async () => {
      const { audience, color } = values
      const words = { name: values.name.trim(), color }
      if (folder) await changes.update.mutateAsync({ id: folder.id, ...words })
      else {
        const visibleToGroups = audience.who === 'groups' ? audience.groupIds : undefined
        await createFolder({ workspaceId, parentId, ...words, visibleToGroups })
      }
    },
    onSuccess: () => {
      for (const list of folderQueries) void queryClient.invalidateQueries({ queryKey: [list] })
      onClose()
    },
    meta: { tellsFailure: true },
  })
  return (
    <Dialog
      size="sm"
      title={folder ? t('editFolder', 'Edit folder') : t('newFolder', 'New Folder')}
      onClose={onClose}
      action={{
        label: folder ? t('save', 'Save') : t('createFolder', 'Create folder'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField
          {...name}
          label={t('name', 'Name')}
          required
          problem={
            name.problem ??
            (save.isError ? t('folderNotSaved', 'The folder could not be saved. Try again.') : undefined)
          }
        />
        <FolderColorField {...field('color')} />
        {!folder && limited && (
          <p className="text-sm text-muted-foreground">
            {t('asAbove', 'Only those who see “{{name}}” will see it', { name: limited.name })}
          </p>
        )}
        {!folder && !isPersonal && !limited && <VisibleTo {...field('audience')} />}
      </div>
    </Dialog>
  )
}
