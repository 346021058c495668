/*
 * Shows the age of a lost draft and hands the choice back to its parent, keeping no state of its
 * own.
 */
import { TriangleAlert, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { formatDraftAge } from './drafts'

/**
 * Both callbacks have to make the banner go away, as `SessionBanner` does by marking the draft as
 * answered. `onDiscard` is behind the X and removes the stored draft there, so dismissing is more
 * than hiding.
 */
type Props = { writtenAt: number; onRestore: () => void; onDiscard: () => void }

/** Offers what was changed before the editor was closed by force. */
export function RecoveryBanner({ writtenAt, onRestore, onDiscard }: Props) {
  const { t } = useTranslation('editor')
  return (
    <output className="flex min-h-11 shrink-0 items-center gap-2 border-b bg-amber-soft ps-4 pe-2 text-sm text-amber-text">
      <TriangleAlert size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1">
        {t('canvas.recovery.unsavedChanges', 'Some changes were not saved ({{time}})', {
          time: formatDraftAge(writtenAt),
        })}
      </span>
      <Button size="sm" onClick={onRestore}>
        {t('canvas.recovery.restore', 'Restore')}
      </Button>
      <IconButton size="sm" icon={X} label={t('canvas.recovery.dismiss', 'Dismiss')} onClick={onDiscard} />
    </output>
  )
}
