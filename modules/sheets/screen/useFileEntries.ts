/*
 * Builds the menu entries for files and templates according to who is looking. Each entry only
 * sets the shared `dialog`, and the dialogs of the editor react to that.
 */
import { BookmarkPlus, FileInput, LayoutTemplate } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useSheetEditor } from './SheetEditorContext'

/** What the menu of the name offers besides the name itself. */
export function useFileEntries(): MenuEntry[] {
  const { t } = useTranslation('sheets')
  const { dialog, book, isGuest } = useSheetEditor()
  // A condition that fails leaves `false` in the list instead of an entry. A guest who only reads
  // gets none of the three, a guest who may write gets the import, and a member who only reads
  // gets import and templates.
  return [
    'line',
    !(book.isReadOnly && isGuest) && {
      label: t('import.entry', 'Import…'),
      icon: FileInput,
      onSelect: () => dialog.set({ kind: 'import' }),
    },
    !isGuest && {
      label: t('sheetTemplates.entry', 'Templates…'),
      icon: LayoutTemplate,
      onSelect: () => dialog.set({ kind: 'templates' }),
    },
    !isGuest &&
      !book.isReadOnly && {
        label: t('sheetTemplates.saveEntry', 'Save as template…'),
        icon: BookmarkPlus,
        onSelect: () => dialog.set({ kind: 'saveTemplate' }),
      },
  ]
}
