import { FolderColorField } from '~/modules/files/services/FolderColorField'
import { type RecordingFolder, useRecordingChanges } from '~/modules/recordings/services/recordingsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

/** Makes or renames a folder of recordings. */
export function FolderDialog({ folder, onClose }: { folder?: RecordingFolder; onClose: () => void }) {
  const { t } = useTranslation('social')
  const workspaceId = useWorkspaceId()
  const { saveFolder } = useRecordingChanges()
  const { values, field, check } = useForm({ name: folder?.name ?? '', color: folder?.color ?? null }, ({ name }) => ({
    name: !name.trim() && t('folderNameMissing', 'Enter a name'),
  }))
  const save = () => {
    if (!check()) return
    const next = { id: folder?.id, workspaceId, name: values.name.trim(), color: values.color }
    saveFolder.mutate(next, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="sm"
      title={folder ? t('editFolder', 'Edit folder') : t('newFolder', 'New folder')}
      onClose={onClose}
      action={{
        label: folder ? t('save', 'Save') : t('createFolder', 'Create folder'),
        loading: saveFolder.isPending,
        onClick: save,
      }}
    >
      <div className="grid gap-4">
        <TextField label={t('fields.name', 'Name')} maxLength={80} {...field('name')} />
        <FolderColorField {...field('color')} />
      </div>
    </Dialog>
  )
}
