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
  const { values, field, check } = useForm({ name: folder?.name ?? '' }, ({ name }) => ({
    name: !name.trim() && t('folderNameMissing', 'Enter a name'),
  }))
  const save = () => {
    if (!check()) return
    const next = { id: folder?.id, workspaceId, name: values.name.trim(), color: folder?.color ?? 'blue' }
    saveFolder.mutate(next, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="sm"
      title={folder ? t('renameFolder', 'Rename folder') : t('newFolder', 'New folder')}
      onClose={onClose}
      action={{
        label: folder ? t('rename', 'Rename') : t('createFolder', 'Create folder'),
        loading: saveFolder.isPending,
        onClick: save,
      }}
    >
      <TextField label={t('fields.name', 'Name')} maxLength={80} {...field('name')} />
    </Dialog>
  )
}
