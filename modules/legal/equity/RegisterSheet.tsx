import { Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { IconButton } from '~/shared/ui/IconButton'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Sheet } from '~/shared/ui/Sheet'

type Props = {
  title: string
  onDelete?: () => void
  onClose: () => void
  children: ReactNode
}

/** A record that needs no page of its own, with all that is known of it. */
export function RegisterSheet({ title, onDelete, onClose, children }: Props) {
  const { t } = useTranslation('equity')
  const askToDelete = async () => {
    const isSure = await askToConfirm({
      title: t('holder.deleteOne', 'Delete {{name}}?', { name: title }),
      text: t('deleteText', 'It cannot be brought back.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isSure) return
    onDelete?.()
    onClose()
  }
  return (
    <Sheet
      title={title}
      onClose={onClose}
      actions={
        onDelete && <IconButton icon={Trash2} label={t('common:delete', 'Delete')} onClick={() => void askToDelete()} />
      }
    >
      <div className="px-5 py-4">
        <PropertyList>{children}</PropertyList>
      </div>
    </Sheet>
  )
}
