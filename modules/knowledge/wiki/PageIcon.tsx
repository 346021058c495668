/*
 * Lets a person choose an emoji as the sign of a page and saves it through updatePage. Removing
 * the sign takes the same path, with usualIcon as the choice.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmojiChoice } from '~/modules/chat/services/EmojiChoice'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { ownIcon, usualIcon, type WikiPage } from './pages'
import { useKnowledgePages } from './useKnowledgePages'

/** Gives a page a sign of its own, or takes that away. */
export function PageIcon({ page, onClose }: { page: WikiPage; onClose: () => void }) {
  const { t } = useTranslation('kb')
  const { updatePage } = useKnowledgePages()
  // The dialog closes before saving has ended, so a failure can only be told by a notice, as there
  // is no dialog left to show it.
  const choose = (icon: string) => {
    onClose()
    updatePage(page.id, { icon }).catch((error: unknown) =>
      showFailure(error, t('wiki.notChanged', 'The page could not be changed')),
    )
  }
  return (
    <Dialog
      size="sm"
      title={t('wiki.icon', 'Icon')}
      onClose={onClose}
      footer={ownIcon(page) && <Button onClick={() => choose(usualIcon)}>{t('wiki.removeIcon', 'Remove icon')}</Button>}
    >
      <EmojiChoice onChoose={choose} />
    </Dialog>
  )
}
