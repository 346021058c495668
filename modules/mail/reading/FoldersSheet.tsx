import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Sheet } from '~/shared/ui/Sheet'
import { MailFolders } from './MailFolders'

/** The lists of the mailbox, where no panel shows them. */
export function FoldersSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('comms')
  return (
    <Sheet title={t('mailTitle', 'Mail')} side="bottom" onClose={onClose}>
      <div className="pt-2">
        <MailFolders onChosen={onClose} />
      </div>
    </Sheet>
  )
}
