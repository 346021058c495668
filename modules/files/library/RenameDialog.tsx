import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

export function RenameDialog({ file, onClose }: { file: LibraryFile; onClose: () => void }) {
  const { t } = useTranslation('files')
  const { update } = useFileChanges()
  const [name, setName] = useState(file.name)
  const [problem, setProblem] = useState<string>()
  const save = () => {
    if (!name.trim()) return setProblem(t('fileNameMissing', 'Give the file a name'))
    update.mutate(
      { id: file.id, name: name.trim() },
      { onSuccess: onClose, onError: () => setProblem(t('notRenamed', 'The file could not be renamed. Try again.')) },
    )
  }
  return (
    <Dialog
      size="sm"
      title={t('renameFile', 'Rename file')}
      onClose={onClose}
      action={{ label: t('rename', 'Rename'), loading: update.isPending, onClick: save }}
    >
      <TextField label={t('name', 'Name')} required value={name} onChange={setName} problem={problem} />
    </Dialog>
  )
}
