import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Kbd } from '~/shared/ui/Kbd'

/** All keys of Mail. */
export function ShortcutHelp({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('comms')
  const keys: [string, string][] = [
    ['J', t('keys.next', 'Next conversation')],
    ['K', t('keys.previous', 'Previous conversation')],
    ['O', t('keys.open', 'Open')],
    ['R', t('reply', 'Reply')],
    ['A', t('replyAll', 'Reply to all')],
    ['F', t('forward', 'Forward')],
    ['E', t('archiveAction', 'Archive')],
    ['#', t('common:delete', 'Delete')],
    ['!', t('markSpam', 'Mark as spam')],
    ['S', t('star', 'Star')],
    ['G', t('flag', 'Flag')],
    ['U', t('keys.read', 'Read or unread')],
    ['X', t('keys.select', 'Select')],
    ['C', t('newMessage', 'New message')],
    ['/', t('keys.search', 'Search')],
    ['Esc', t('keys.back', 'Back to the list')],
    ['?', t('keys.help', 'These keys')],
  ]
  return (
    <Dialog title={t('keys.title', 'Keyboard shortcuts')} onClose={onClose}>
      <dl className="grid gap-x-8 gap-y-2 text-sm sm:grid-cols-2">
        {keys.map(([key, does]) => (
          <div key={key} className="flex items-center justify-between gap-4">
            <dt>{does}</dt>
            <dd>
              <Kbd keys={key} />
            </dd>
          </div>
        ))}
      </dl>
    </Dialog>
  )
}
