import { useState, type ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { Dialog } from '~/shared/ui/Dialog'

type Props = Omit<ComponentProps<typeof CreateDialog>, 'onCreate'> & {
  /** What is edited; a new one is made without it. */
  edited?: { id: string; name: string }
  onSave: (id: string) => Promise<unknown>
}

/** The same form for a new thing and for one that is there. */
export function RecordForm({ edited, onSave, ...create }: Props) {
  const { t } = useTranslation('common')
  const [isBusy, setBusy] = useState(false)
  if (!edited) return <CreateDialog {...create} onCreate={onSave} />
  const save = async () => {
    if (!create.form?.check()) return
    setBusy(true)
    const isSaved = await onSave(edited.id).then(
      () => true,
      () => false,
    )
    setBusy(false)
    if (isSaved) create.onClose()
  }
  return (
    <Dialog
      title={edited.name}
      onClose={create.onClose}
      action={{ label: t('saveChanges', 'Save changes'), loading: isBusy, onClick: () => void save() }}
    >
      <div className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">{create.children}</div>
    </Dialog>
  )
}
