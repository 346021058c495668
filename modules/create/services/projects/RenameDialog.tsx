import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** What else than a project it names. */
  title?: string
  name: string
  onRename: (name: string) => void
  onClose: () => void
}

export function RenameDialog({ title, name: former, onRename, onClose }: Props) {
  const { t } = useTranslation('projects')
  const [name, setName] = useState(former)
  const rename = () => {
    if (name.trim() !== former) onRename(name.trim())
    onClose()
  }
  return (
    <Dialog
      size="sm"
      title={title ?? t('renameTitle', 'Rename project')}
      onClose={onClose}
      action={{ label: t('rename', 'Rename'), onClick: rename, disabled: !name.trim() }}
    >
      <TextField
        label={t('name', 'Name')}
        value={name}
        onChange={setName}
        maxLength={500}
        autoComplete="off"
        onFocus={(event) => event.target.select()}
      />
    </Dialog>
  )
}
