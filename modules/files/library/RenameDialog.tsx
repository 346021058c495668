/*
 * Asks for a new name for one file and saves it. The form starts with the present name and checks
 * what was typed before the change is sent. The dialog closes on success; after a failure it stays
 * open with the message at the field.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

export function RenameDialog({ file, onClose }: { file: LibraryFile; onClose: () => void }) {
  const { t } = useTranslation('files')
  const { update } = useFileChanges()
  const { values, field, check } = useForm({ name: file.name }, ({ name: typed }) => ({
    name: !typed.trim() && t('fileNameMissing', 'Give the file a name'),
  }))
  const name = field('name')
  // check() has to pass first, so a name of spaces alone is not sent. Spaces at the ends are cut:
  // "  Logo " is saved as "Logo".
  const save = () => check() && update.mutate({ id: file.id, name: values.name.trim() }, { onSuccess: onClose })
  return (
    <Dialog
      size="sm"
      title={t('renameFile', 'Rename file')}
      onClose={onClose}
      action={{ label: t('rename', 'Rename'), loading: update.isPending, onClick: save }}
    >
      <TextField
        {...name}
        label={t('name', 'Name')}
        required
        problem={
          name.problem ?? (update.isError ? t('notRenamed', 'The file could not be renamed. Try again.') : undefined)
        }
      />
    </Dialog>
  )
}
