import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { folderColorClass, folderColors, folderPath, type LibraryFolder } from '~/modules/files/services/folders'
import { createFolder, folderQueries, foldersQuery } from '~/modules/files/services/foldersData'
import { useFolderChanges } from '~/modules/files/services/useFileChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { lacksGroup, VisibleTo, type Audience } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
import { classes } from '~/shared/ui/classes'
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
  const { value: color, onChange: setColor } = field('color')
  const { data: folders = [] } = useQuery(foldersQuery(workspaceId))
  const above = folderPath(folders, parentId ?? undefined)
  const isPersonal = above.some((one) => one.is_personal)
  const limited = above.findLast((one) => one.is_restricted)
  const save = useMutation({
    mutationFn: async () => {
      const { audience } = values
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
  const names: Record<string, string> = {
    blue: t('color.blue', 'Blue'),
    teal: t('color.teal', 'Teal'),
    green: t('color.green', 'Green'),
    amber: t('color.amber', 'Amber'),
    orange: t('color.orange', 'Orange'),
    red: t('color.red', 'Red'),
    pink: t('color.pink', 'Pink'),
    purple: t('color.purple', 'Purple'),
  }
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
        <fieldset>
          <legend className="mb-1.5 text-sm font-medium">{t('colorName', 'Color')}</legend>
          <div className="flex flex-wrap gap-1.5">
            {[null, ...folderColors].map((one) => (
              <button
                key={one ?? 'none'}
                type="button"
                aria-label={one ? names[one] : t('color.none', 'No color')}
                aria-pressed={one === color}
                onClick={() => setColor(one)}
                className={classes(
                  'touch-target relative size-7 rounded-full p-1 aria-pressed:ring-2 aria-pressed:ring-ring',
                  folderColorClass(one),
                )}
              >
                <span className="block size-full rounded-full bg-current" />
              </button>
            ))}
          </div>
        </fieldset>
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
