/*
 * Shows a heading that folds a group of automatic lists in and out, with the entries below it. The
 * fold is kept under a storage key that names no mailbox, so it is the same for all of them.
 */
import { FolderEntry } from '~/modules/mail/services/FolderEntry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FoldMark } from '~/shared/ui/FoldMark'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { gatheredViews } from './mail'
import type { ListLink } from './useListLink'
import { useViewNames } from './useViewNames'

/** Lists that gather by themselves, folded in but for the one that is open. */
export function GatheredLists({ linkTo }: { linkTo: ListLink }) {
  const { t } = useTranslation('comms')
  const { gathered } = useViewNames()
  const [isOpen, setOpen] = usePersistedState('zorvex:mail-gathered', false)
  // While folded, the view that is open now stays visible, so that its place in the list is not
  // lost. The heading still reports itself as folded then, as `isOpen` is false.
  const shown = gatheredViews.filter((view) => isOpen || linkTo(view).isCurrent)
  return (
    <>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="flex h-8 w-full items-center gap-2.5 rounded-md px-2 text-sm text-sidebar-foreground hover:bg-hover pointer-coarse:h-11"
      >
        <FoldMark isOpen={isOpen} />
        <span className="min-w-0 flex-1 truncate text-start">{t('mail.gathered', 'Sorted for you')}</span>
      </button>
      {shown.map((view) => (
        <FolderEntry key={view} {...linkTo(view)} {...gathered[view]} depth={1} />
      ))}
    </>
  )
}
